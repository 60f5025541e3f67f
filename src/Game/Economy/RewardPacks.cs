using Sixfold.Game.Core;
using Sixfold.Game.Data;

namespace Sixfold.Game.Economy;

/// <summary>Hands out what the player is given. Money and things fly to their places in the lobby when those next appear.</summary>
internal static class RewardPacks
{
    public static RewardPack OfMoney(MoneyType type, int count) => new() { type = RewardType.Resource, resource = type, count = count };

    public static void Grant(RewardPack pack, IPlayerDataService player, GameSettings settings)
    {
        if (pack.type == RewardType.Resource)
            Pay(pack.resource, pack.count, player, settings);
        if (pack.type != RewardType.Item || pack.item is null || DBManager.itemTable.GetRecordById<ItemRecord>(pack.item.id) is not { } item)
            return;
        switch (item.ItemType)
        {
            case DBItemType.Resource:
                Pay(item.MoneyType, pack.count, player, settings);
                return;
            case DBItemType.WeaponUpgrade:
                var weapon = DBManager.weaponUpgradeTable.GetRecordByItemId(item.id)?.weaponRecord;
                GiveOnce(item);
                if (weapon is { WeaponClass: WeaponClass.Grenade })
                    UserDBManager.user.AddItemToUser(weapon.idItemAmmo, pack.count);
                break;
            case DBItemType.Consumable:
                GiveOnce(item);
                if (DBManager.consumableTable.GetRecordByItemId(item.id) is { } consumable)
                    UserDBManager.user.AddItemToUser(consumable.idItemAmmo, pack.count);
                break;
            case DBItemType.WeaponAccessories or DBItemType.Armor or DBItemType.Skin:
                Give(item);
                break;
            default:
                return;
        }
        (settings.flyItemId, settings.flyItemCount) = (item.id, pack.count);
    }

    private static void Pay(MoneyType type, int count, IPlayerDataService player, GameSettings settings)
    {
        player.AddCurrency(type, count);
        settings.FlyLater(type, count);
    }

    private static void GiveOnce(ItemRecord item)
    {
        if (!UserDBManager.userInventory.HasItem(item.id))
            Give(item);
    }

    private static void Give(ItemRecord item)
    {
        UserDBManager.user.AddItemToUser(item.id, 1);
        UserDBManager.user.Current.AddNewUnlockedItem = item.id;
        App.Instance.Dispatch(NotificationType.NewItemsChanged);
    }
}
