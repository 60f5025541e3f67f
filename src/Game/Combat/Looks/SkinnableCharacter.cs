using Sixfold.Engine;
using Sixfold.Game.Data;

namespace Sixfold.Game.Combat;

/// <summary>A body on show, outside of matches: it wears what it is told and holds a weapon at ease.</summary>
public sealed class SkinnableCharacter : Component
{
    [Authored] private List<CharacterSkin> _skin_data = [];
    [Authored] private Animator? body = null;

    /// <summary>What the weapon hangs in.</summary>
    [Authored] private Transform? hand = null;

    private SceneObject? weapon, secondWeapon;
    private int shownWeapon;

    /// <param name="skinClass">Of the skin.</param>
    /// <param name="skinID">0 takes it off.</param>
    public void InitBySkinClass(SkinClass skinClass, int skinID) => _skin_data.Find(slot => slot.skinClass == skinClass)?.Init(skinID);

    public void InitByDictionary(IReadOnlyDictionary<SkinClass, int> skins)
    {
        foreach (var (skinClass, id) in skins)
            InitBySkinClass(skinClass, id);
    }

    /// <param name="weaponUpgradeId">Any level of the weapon. 0 and unknown ones leave the hand empty.</param>
    public void InitWeapon(int weaponUpgradeId)
    {
        var record = DBManager.weaponUpgradeTable.GetRecordById<WeaponUpgradeRecord>(weaponUpgradeId)?.weaponRecord;
        if (record?.id != shownWeapon || !weapon.Exists())
        {
            if (weapon.Exists())
                weapon.Destroy();
            if (secondWeapon.Exists())
                secondWeapon.Destroy();
            shownWeapon = record?.id ?? 0;
            weapon = record is null || !hand.Exists() ? null : ItemTemplates.ModelOf(record)?.Copy(hand);
            weapon?.MoveToLayer(hand!.Owner.Layer);
            var isPair = weapon is not null && ItemTemplates.Find(record!.weaponPrefab)?.Get<DualWeaponExtension>() is not null;
            secondWeapon = isPair && body?.Bone("ItemLeft") is { } left ? ItemTemplates.ModelOf(record!)?.Copy(left) : null;
            secondWeapon?.MoveToLayer(hand!.Owner.Layer);
        }
        body?.SetInt("Hold", AnimatorMonitor.HoldOf(weapon.Exists() ? ItemTemplates.Find(record!.weaponPrefab)?.Get<Item>() : null));
        body?.SetBool("AtEase", true);
    }
}
