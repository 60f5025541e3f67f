using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Combat;

/// <summary>A weapon in the list of those that the player carries.</summary>
public sealed class EquipWeaponSlotItem : DIBehaviour
{
    public Image? rarityImage;
    public Image? weaponIcon;
    public Image? glowIcon;
    public Label? weaponName;

    /// <summary>Tells the key that takes the weapon.</summary>
    public Label? keyName;

    public UpgradeIndicatorView? upgradeView;

    [Inject] private readonly ILocaleService localeService = null!;

    public void Init(int weaponUpgradeId)
    {
        // It is made while the list is hidden, before it comes to life.
        App.Inject(this);
        if (DBManager.weaponUpgradeTable.GetRecordById<WeaponUpgradeRecord>(weaponUpgradeId) is not { itemRecord: { } item, weaponRecord: { } weapon } upgrade)
            return;
        var own = UserDBManager.userWeapons.GetRecordByWeaponId(weapon.id)?.skinId ?? 0;
        var skin = DBManager.weaponSkinsTable.GetRecordById<WeaponSkinRecord>(own) ?? DBManager.weaponSkinsTable.GetRecordByItemId(weapon.defaultSkinItemId);
        WeaponPictures.Show(weaponIcon, glowIcon, item, skin);
        if (rarityImage is not null)
            rarityImage.Color = RarityColors.Instance.GetColorByType(WeaponPictures.RareOne(item, skin).ItemRarity);
        if (weaponName is not null)
            weaponName.Text = WeaponPictures.Name(localeService, weapon.item ?? item, skin);
        upgradeView?.Init(upgrade.upgradeLevel + 1, weapon.weaponUpgrades.Length);
    }
}
