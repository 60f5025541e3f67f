using Sixfold.Game.Core;

namespace Sixfold.Game.Combat;

/// <summary>
/// Names and arguments of the events that a character tells by <see cref="NamedEvents"/>. A handler takes exactly these types.
/// </summary>
public static class CharacterEvents
{
    /// <summary>Harm behind the shields: float amount, Vector3 position, Vector3 force, SceneObject? attacker.</summary>
    public const string Damage = "OnDamage";

    /// <inheritdoc cref="Damage"/>
    public const string HeadDamage = "OnHeadDamage";

    /// <inheritdoc cref="Damage"/>
    public const string ShieldDamage = "OnShieldDamage";

    /// <inheritdoc cref="Damage"/>
    public const string HealthDamage = "OnHealthDamage";

    /// <summary>On the attacker: float amount, bool hitShield, bool head, SceneObject victim.</summary>
    public const string DealDamage = "OnDealDamage";

    /// <summary>Vector3 position, Vector3 force, bool head, int weapon upgrade, SceneObject? attacker.</summary>
    public const string DeathExtended = "OnDeathExtended";

    /// <summary>Vector3 position, Vector3 force, SceneObject? attacker.</summary>
    public const string Death = "OnDeath";

    /// <summary>No arguments; the character still lies where he died.</summary>
    public const string WillRespawn = "OnWillRespawn";

    /// <summary>No arguments.</summary>
    public const string Respawn = "OnRespawn";

    /// <summary>float amount.</summary>
    public const string HealthHeal = "OnHealthHeal";

    /// <summary>float amount.</summary>
    public const string TakeShield = "OnTakeShield";

    /// <summary>float amount.</summary>
    public const string TakePremiumShield = "OnTakePremiumShield";

    /// <summary>No arguments: a blow with bare hands begins.</summary>
    public const string Strike = "OnStrike";

    /// <summary>PlayerPlayingEvent kind, object? data.</summary>
    public const string PlayerPlaying = "OnPlayerPlayingEvent";

    /// <summary>bool isActive: the character is switched on or off as a whole.</summary>
    public const string Activate = "OnCharacterActivate";

    /// <summary>bool isMoving.</summary>
    public const string Moving = "OnCharacterMoving";

    /// <summary>float metres fallen.</summary>
    public const string Land = "OnCharacterLand";

    /// <summary>bool snapAnimator: the character stands somewhere else, without having walked there.</summary>
    public const string ImmediateTransformChange = "OnCharacterImmediateTransformChange";

    /// <summary>No arguments.</summary>
    public const string SnapAnimator = "OnCharacterSnapAnimator";

    /// <summary>float time scale.</summary>
    public const string ChangeTimeScale = "OnCharacterChangeTimeScale";

    /// <summary>ILookSource? source.</summary>
    public const string AttachLookSource = "OnCharacterAttachLookSource";

    /// <summary>CameraController? camera.</summary>
    public const string AttachCamera = "OnCharacterAttachCamera";

    /// <summary>On the camera's object: SceneObject? character.</summary>
    public const string CameraAttachCharacter = "OnCameraAttachCharacter";

    /// <summary>bool isEnabled: the player's keys and controls move the character.</summary>
    public const string EnableGameplayInput = "OnEnableGameplayInput";

    /// <summary>Ability ability, bool isActive.</summary>
    public const string AbilityActive = "OnCharacterAbilityActive";

    /// <summary>ItemAbility ability, bool isActive.</summary>
    public const string ItemAbilityActive = "OnCharacterItemAbilityActive";

    /// <summary>bool isAiming, bool isInputStart.</summary>
    public const string AimAbilityStart = "OnAimAbilityStart";

    /// <summary>bool isOn.</summary>
    public const string AdrenalinUse = "OnAdrenalinAbilityUse";

    /// <summary>Item item.</summary>
    public const string InventoryAddItem = "OnInventoryAddItem";

    /// <summary>Item item, int slot.</summary>
    public const string WillEquipItem = "OnAbilityWillEquipItem";

    /// <summary>Item? unequipped, Item? equipped.</summary>
    public const string EquipUnequipItems = "OnEquipUnequipItems";

    /// <summary>int category, int set.</summary>
    public const string UpdateItemSet = "OnItemSetManagerUpdateItemSet";

    /// <summary>A kick of the weapon in the hands: Vector3 metres, Vector3 degrees.</summary>
    public const string AddSecondaryForce = "OnAddSecondaryForce";

    /// <summary>
    /// A kick of the view: Vector2 degrees (x to the right, y up), float accumulation. The share from 0 to 1 given by the accumulation
    /// stays, the rest comes back by itself.
    /// </summary>
    public const string AddSecondaryCameraForce = "OnAddSecondaryCameraForce";

    /// <summary>
    /// bool isShown: the key of the emoticons went down or up. The pointer is free meanwhile; the one that it is on at the end is meant.
    /// </summary>
    public const string ShowEmoticons = "OnShowEmoticons";

    /// <summary>bool isShown.</summary>
    public const string ShowUI = "OnShowUI";
}
