using Sixfold.Engine;
using Sixfold.Game.Combat;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Economy;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Arsenal;

/// <content>What is to be known of the thing.</content>
public sealed partial class InspectDialog
{
    public Label? itemName, itemInfo, rarityText, clipSize, range, power, aim;
    public Image? rarityGroup, collectionSmallIcon;
    public UpgradeIndicatorView? upgradeIndicator;
    public ItemSkillManager? skillManager;

    /// <summary>The numbers of a gun.</summary>
    public SceneObject? infoContainer;

    /// <summary>The choice between the three views.</summary>
    public SceneObject? stateButtons;

    private void Describe(ItemRecord item)
    {
        var look = ItemLook.Of(item, localeService);
        itemName.Write(look.Name);
        itemInfo.Write(localeService.GetItemDescription(weaponUpgradeRecord?.weaponRecord?.item ?? item));
        ShowRarity(look.Rarity, look.Collection);
        upgradeIndicator.SafeGetSceneObject().SafeSetActive(look.Levels > 1);
        if (look.Levels > 1)
            upgradeIndicator?.Init(look.Level, look.Levels);
        skillManager?.InitSkills(item);
        var weaponClass = weaponUpgradeRecord?.weaponRecord?.WeaponClass;
        stateButtons.SafeSetActive(weaponClass is not (null or WeaponClass.Grenade));
        infoContainer.SafeSetActive(weaponClass is not (null or WeaponClass.Knife or WeaponClass.Grenade));
        clipSize.Write(CardNumbers.Of(weaponUpgradeRecord?.clipSize));
        range.Write(CardNumbers.Of(weaponUpgradeRecord?.firingDistance));
        power.Write(CardNumbers.Of(weaponUpgradeRecord?.Power));
        aim.Write(CardNumbers.Of(weaponUpgradeRecord?.firingDistanceOnAim));
    }

    /// <summary>While paints are tried on, name and rarity are those of the weapon in its paint.</summary>
    private void ShowPaint(WeaponSkinRecord? paint)
    {
        if (itemRecord is not { } item)
            return;
        itemName.Write(WeaponPictures.Name(localeService, weaponUpgradeRecord?.weaponRecord?.item ?? item, paint));
        var rare = WeaponPictures.RareOne(item, paint);
        ShowRarity(rare.ItemRarity, rare.collectionId);
    }

    private void ShowRarity(ItemRarity rarity, int collection)
    {
        rarityText.Write(localeService.GetString($"ids_rarity_{(int)rarity}"));
        var color = RarityColors.Instance.GetColorByType(rarity);
        rarityText?.Color = color;
        rarityGroup?.Color = color;
        collectionSmallIcon.ShowCollection(collection);
        if (DBManager.collectionsTable.GetRecordById<CollectionRecord>(collection)?.item is { } name)
            collectionSmallIcon?.Get<Popup>()?.description = localeService.Format("ids_collection", localeService.GetItemName(name));
    }

    private void ForgetThatItIsNew(ItemRecord item)
    {
        if (!UserDBManager.user.Current.NewUnlockedItems.Contains(item.id))
            return;
        UserDBManager.user.Current.RemoveNewUnlockedItem = item.id;
        Dispatch(NotificationType.NewItemsChanged);
    }
}
