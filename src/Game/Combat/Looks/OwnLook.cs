using Sixfold.Game.Data;

namespace Sixfold.Game.Combat;

/// <summary>Makes a fighter on show look like the player himself.</summary>
public static class OwnLook
{
    private static readonly SkinClass[] Clothes = [SkinClass.Gloves, SkinClass.Tshirts, SkinClass.Pants, SkinClass.Glasses, SkinClass.Masks];

    /// <summary>
    /// Gives the fighter the weapon that the player chose to show, or else the rifle, and the player's pistol and knife to carry.
    /// </summary>
    public static void Arm(SkinnableCharacter fighter)
    {
        var user = UserDBManager.user.Current;
        var main = user.idWeaponLobbyDraw != 0 ? user.idWeaponLobbyDraw : user.GetIdWeaponUpgradeBySlot((int)WeaponClass.AssaultRifle);
        Give(fighter, main, isInHand: true);
        foreach (var small in (ReadOnlySpan<WeaponClass>)[WeaponClass.Pistol, WeaponClass.Knife])
            if (user.GetIdWeaponUpgradeBySlot((int)small) is var id && id != main)
                Give(fighter, id, isInHand: false);
    }

    /// <summary>A costume, or single clothes.</summary>
    public static void Clothe(SkinnableCharacter fighter)
    {
        var user = UserDBManager.user.Current;
        fighter.InitByDictionary(Clothes.ToDictionary(static kind => kind, user.GetIdSkinBySlot));
        fighter.InitCostume(user.GetIdSkinBySlot(SkinClass.Costumes));
    }

    /// <summary>As the player painted and adorned it.</summary>
    private static void Give(SkinnableCharacter fighter, int weaponUpgrade, bool isInHand)
    {
        var own = DBManager.weaponUpgradeTable.GetRecordById<WeaponUpgradeRecord>(weaponUpgrade) is { } level ? UserDBManager.userWeapons.GetRecordByWeaponId(level.idWeapon) : null;
        fighter.InitWeapon(weaponUpgrade, own?.skinId ?? 0, own?.charmId ?? 0, isInHand);
    }
}
