using System.Numerics;
using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;

namespace Sixfold.Game.Combat;

/// <summary>The events that a character tells by <see cref="NamedEvents"/>.</summary>
public static class CharacterEvents
{
    /// <summary>Harm behind the shields: amount, position, force, attacker.</summary>
    public static readonly NamedEvent<Action<float, Vector3, Vector3, SceneObject?>> Damage = new("OnDamage");

    /// <inheritdoc cref="Damage"/>
    public static readonly NamedEvent<Action<float, Vector3, Vector3, SceneObject?>> HeadDamage = new("OnHeadDamage");

    /// <inheritdoc cref="Damage"/>
    public static readonly NamedEvent<Action<float, Vector3, Vector3, SceneObject?>> ShieldDamage = new("OnShieldDamage");

    /// <inheritdoc cref="Damage"/>
    public static readonly NamedEvent<Action<float, Vector3, Vector3, SceneObject?>> HealthDamage = new("OnHealthDamage");

    /// <summary>On the attacker: amount, whether a shield took it, whether it was a head shot, victim.</summary>
    public static readonly NamedEvent<Action<float, bool, bool, SceneObject>> DealDamage = new("OnDealDamage");

    /// <summary>Position, force, whether it was a head shot, weapon upgrade, attacker.</summary>
    public static readonly NamedEvent<Action<Vector3, Vector3, bool, int, SceneObject?>> DeathExtended = new("OnDeathExtended");

    /// <summary>Position, force, attacker.</summary>
    public static readonly NamedEvent<Action<Vector3, Vector3, SceneObject?>> Death = new("OnDeath");

    /// <summary>
    /// Raised on the clients that don't control the character, when by their count it has no health left. Whether it dies is for the
    /// controlling client to say. With the attacker.
    /// </summary>
    public static readonly NamedEvent<Action<SceneObject?>> LastHit = new("OnLastHit");

    /// <summary>The character's body falls, at its death or a moment before: force, attacker.</summary>
    public static readonly NamedEvent<Action<Vector3, SceneObject?>> Fall = new("OnBodyFall");

    /// <summary>The character's body stands up, at the start of its next life or a moment after.</summary>
    public static readonly NamedEvent<Action> Rise = new("OnBodyRise");

    /// <summary>The next life is about to begin; the character still lies where it died.</summary>
    public static readonly NamedEvent<Action> WillRespawn = new("OnWillRespawn");

    public static readonly NamedEvent<Action> Respawn = new("OnRespawn");

    /// <summary>Amount.</summary>
    public static readonly NamedEvent<Action<float>> HealthHeal = new("OnHealthHeal");

    /// <summary>Amount.</summary>
    public static readonly NamedEvent<Action<float>> TakeShield = new("OnTakeShield");

    /// <summary>Amount.</summary>
    public static readonly NamedEvent<Action<float>> TakePremiumShield = new("OnTakePremiumShield");

    /// <summary>A blow with bare hands begins.</summary>
    public static readonly NamedEvent<Action> Strike = new("OnStrike");

    /// <summary>What the player did, and the data that belongs to it: for a kill, the level of the weapon.</summary>
    public static readonly NamedEvent<Action<PlayerPlayingEvent, object?>> PlayerPlaying = new("OnPlayerPlayingEvent");

    /// <summary>The character is switched on or off as a whole.</summary>
    public static readonly NamedEvent<Action<bool>> Activate = new("OnCharacterActivate");

    public static readonly NamedEvent<Action<bool>> Moving = new("OnCharacterMoving");

    /// <summary>Metres fallen.</summary>
    public static readonly NamedEvent<Action<float>> Land = new("OnCharacterLand");

    /// <summary>
    /// The character stands somewhere else without having walked there. True when its body is to take the new pose at once.
    /// </summary>
    public static readonly NamedEvent<Action<bool>> ImmediateTransformChange = new("OnCharacterImmediateTransformChange");

    public static readonly NamedEvent<Action<ILookSource?>> AttachLookSource = new("OnCharacterAttachLookSource");

    public static readonly NamedEvent<Action<CameraController?>> AttachCamera = new("OnCharacterAttachCamera");

    /// <summary>Raised on the camera's object: the character whose view it shows.</summary>
    public static readonly NamedEvent<Action<SceneObject?>> CameraAttachCharacter = new("OnCameraAttachCharacter");

    /// <summary>Whether the player's keys and controls move the character.</summary>
    public static readonly NamedEvent<Action<bool>> EnableGameplayInput = new("OnEnableGameplayInput");

    /// <summary>The ability, and whether it is active now.</summary>
    public static readonly NamedEvent<Action<Ability, bool>> AbilityActive = new("OnCharacterAbilityActive");

    /// <summary>The ability, and whether it is active now.</summary>
    public static readonly NamedEvent<Action<ItemAbility, bool>> ItemAbilityActive = new("OnCharacterItemAbilityActive");

    /// <summary>Whether the character aims, and whether the player asked for it.</summary>
    public static readonly NamedEvent<Action<bool, bool>> AimAbilityStart = new("OnAimAbilityStart");

    public static readonly NamedEvent<Action<bool>> AdrenalinUse = new("OnAdrenalinAbilityUse");

    public static readonly NamedEvent<Action<Item>> InventoryAddItem = new("OnInventoryAddItem");

    /// <summary>Item, slot.</summary>
    public static readonly NamedEvent<Action<Item, int>> WillEquipItem = new("OnAbilityWillEquipItem");

    /// <summary>The item held before, and the one held now.</summary>
    public static readonly NamedEvent<Action<Item?, Item?>> EquipUnequipItems = new("OnEquipUnequipItems");

    /// <summary>Category, set.</summary>
    public static readonly NamedEvent<Action<int, int>> UpdateItemSet = new("OnItemSetManagerUpdateItemSet");

    /// <summary>A kick of the weapon in the hands: metres, degrees.</summary>
    public static readonly NamedEvent<Action<Vector3, Vector3>> AddSecondaryForce = new("OnAddSecondaryForce");

    /// <summary>
    /// A kick of the view: degrees (x to the right, y up), accumulation. The share from 0 to 1 given by the accumulation
    /// stays, the rest comes back by itself.
    /// </summary>
    public static readonly NamedEvent<Action<Vector2, float>> AddSecondaryCameraForce = new("OnAddSecondaryCameraForce");

    /// <summary>
    /// The key of the emoticons went down or up. The pointer is free in between; the emoticon under it at the end is chosen.
    /// </summary>
    public static readonly NamedEvent<Action<bool>> ShowEmoticons = new("OnShowEmoticons");

    /// <summary>Something has come between the player and his choice, as a menu: the emoticons close, and none is sent.</summary>
    public static readonly NamedEvent<Action> DropEmoticons = new("OnDropEmoticons");

    public static readonly NamedEvent<Action<bool>> ShowUI = new("OnShowUI");
}
