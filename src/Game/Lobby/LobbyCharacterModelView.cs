using System.Collections;
using System.Numerics;
using Sixfold.Engine;
using Sixfold.Game.Combat;
using Sixfold.Game.Core;
using Sixfold.Game.Data;

namespace Sixfold.Game.Lobby;

/// <summary>The player's character as he stands in the lobby. He waits out of sight while the player fights.</summary>
public sealed class LobbyCharacterModelView : DIBehaviour
{
    private const string Template = "Characters/Lobby/Player";

    private static readonly SkinClass[] Clothes = [SkinClass.Gloves, SkinClass.Tshirts, SkinClass.Pants, SkinClass.Glasses, SkinClass.Masks];
    private static readonly PerWorld<LobbyCharacterModelView?> instance = new();

    public SkinnableCharacter? skinned_character;

    public static LobbyCharacterModelView? Instance => instance.Value.Exists() ? instance.Value : null;

    /// <summary>He is dressed and armed.</summary>
    public bool IsInited { get; private set; }

    public SkinnableCharacter? SkinnedCharacter => skinned_character;

    /// <summary>Brings him back, or makes him the first time.</summary>
    /// <param name="container">Where he stands.</param>
    public static IEnumerator LoadLobbyCharacterModel(Transform container)
    {
        // The lobby's first picture doesn't wait for him.
        yield return null;
        if (!container.Exists())
            yield break;
        if (Instance is { } waiting)
        {
            waiting.Transform.SetParent(container, keepWorldPlace: false);
            waiting.Owner.SetActive(true);
            waiting.Dress();
        }
        else
        {
            instance.Value = World.Current.Content.Load<SceneObject>(Template)?.Copy(container).Get<LobbyCharacterModelView>();
        }
        if (Instance is { } shown)
            (shown.Transform.LocalPosition, shown.Transform.LocalRotation) = (Vector3.Zero, Quaternion.Identity);
    }

    /// <summary>Takes him out of sight before the lobby's scene goes. Nothing while there is none.</summary>
    public static void HideCharacter()
    {
        if (Instance is not { } shown)
            return;
        shown.Owner.SetActive(false);
        // It stays from scene to scene.
        if (World.Current.Find<PhotonPool>() is { } pool)
            shown.Transform.SetParent(pool.Transform, keepWorldPlace: false);
    }

    /// <summary>Gives him the weapon that the player chose to show, else his rifle, and his pistol and knife to carry.</summary>
    public void ReloadManWeapons()
    {
        var user = UserDBManager.user.Current;
        var main = user.idWeaponLobbyDraw != 0 ? user.idWeaponLobbyDraw : user.GetIdWeaponUpgradeBySlot((int)WeaponClass.AssaultRifle);
        Show(main, isInHand: true);
        foreach (var small in (ReadOnlySpan<WeaponClass>)[WeaponClass.Pistol, WeaponClass.Knife])
            if (user.GetIdWeaponUpgradeBySlot((int)small) is var id && id != main)
                Show(id, isInHand: false);
    }

    /// <summary>A costume, or single clothes.</summary>
    public void LoadSkinForLobbyPlayer()
    {
        var user = UserDBManager.user.Current;
        skinned_character?.InitByDictionary(Clothes.ToDictionary(static kind => kind, user.GetIdSkinBySlot));
        skinned_character?.InitCostume(user.GetIdSkinBySlot(SkinClass.Costumes));
    }

    protected override void OnAppInitialized()
    {
        base.OnAppInitialized();
        Dress();
        IsInited = true;
    }

    private void Dress()
    {
        ReloadManWeapons();
        LoadSkinForLobbyPlayer();
    }

    /// <summary>As the player painted and adorned it.</summary>
    private void Show(int weaponUpgrade, bool isInHand)
    {
        var own = DBManager.weaponUpgradeTable.GetRecordById<WeaponUpgradeRecord>(weaponUpgrade) is { } level ? UserDBManager.userWeapons.GetRecordByWeaponId(level.idWeapon) : null;
        skinned_character?.InitWeapon(weaponUpgrade, own?.skinId ?? 0, own?.charmId ?? 0, isInHand);
    }
}
