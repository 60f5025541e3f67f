using Sixfold.Game.Data;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Arsenal;

/// <summary>The page of what a match uses up: grenades, medkits and adrenaline.</summary>
public sealed class ArsenalGrenadesContent : ArsenalContent
{
    public ArsenalRankContainerItem? granedeRankContainerItem, consumableRankContainerItem;
    public NewItemsNotification? grenadeNotification, secondaryNotification, medkitNotification;

    public void LoadPrimary()
    {
        UISoundType.DefaultButtonClick.Play();
        List(granedeRankContainerItem, ItemsOfRank, SortingType.ByWeaponPower);

        static List<ItemRecord> ItemsOfRank(int rank) =>
        [
            .. from grenade in DBManager.weaponTable.GetRecordsForRankByClass(rank, WeaponClass.Grenade) ?? []
               let level = UserDBManager.userInventory.GetCurrentWeaponUpgradeRecord(grenade.id)?.itemRecord ?? grenade.item
               where grenade.item is { SlotType: SlotType.Primary } && level is not null
               select level,
        ];
    }

    public void LoadSecondary() => LoadConsumables(ConsumableClass.Adrenaline);

    public void LoadMedKits() => LoadConsumables(ConsumableClass.MedKit);

    protected override void MarkNewItems() => NewItemMarks.Show(
        [grenadeNotification, secondaryNotification, medkitNotification],
        item => item.ItemType switch
        {
            DBItemType.WeaponUpgrade when item.Weapon is { WeaponClass: WeaponClass.Grenade } => grenadeNotification,
            DBItemType.Consumable => DBManager.consumableTable.GetRecordByItemId(item.id)?.ConsumableClass == ConsumableClass.MedKit ? medkitNotification : secondaryNotification,
            _ => null,
        });

    private void LoadConsumables(ConsumableClass consumableClass)
    {
        UISoundType.DefaultButtonClick.Play();
        List(
            consumableRankContainerItem,
            rank => [.. from consumable in DBManager.consumableTable.GetRecordsForRankByClass(rank, consumableClass) ?? [] where consumable.item is not null select consumable.item],
            SortingType.ByConsumableValue);
    }
}
