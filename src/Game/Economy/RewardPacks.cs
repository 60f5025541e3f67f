using Sixfold.Game.Combat;
using Sixfold.Game.Data;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Economy;

/// <summary>Hands out what the player is given. Money and things fly to their places in the lobby when those next appear.</summary>
internal static class RewardPacks
{
    public static RewardPack OfMoney(MoneyType type, int count) => new() { type = RewardType.Resource, resource = type, count = count };

    public static void Grant(RewardPack pack, IPlayerDataService player, GameSettings settings)
    {
        if (pack.type == RewardType.Resource)
            Pay(pack.resource, pack.count, player, settings);
        if (pack.Record is not { } item)
            return;
        if (item.ItemType == DBItemType.Resource)
            Pay(item.MoneyType, pack.count, player, settings);
        else if (Belongings.Give(item, pack.count))
            (settings.flyItemId, settings.flyItemCount) = (item.id, pack.count);
    }

    /// <summary>What a reward is called; a paint with its gun.</summary>
    public static string NameOf(RewardPack pack, ILocaleService words) => pack switch
    {
        { type: RewardType.Resource, resource: MoneyType.SoftCurrency } => words.GetString("ids_cash"),
        { type: RewardType.Resource, resource: MoneyType.HardCurrency } => words.GetString("ids_gold"),
        { type: RewardType.Resource, resource: MoneyType.KeysCurrency } => words.GetString("ids_keys"),
        { Record: { } record } =>
            DBManager.weaponSkinsTable.GetRecordByItemId(record.id) is { weapon.item: { } weapon } paint
                ? WeaponPictures.Name(words, weapon, paint)
                : words.GetItemName(record),
        _ => "",
    };

    private static void Pay(MoneyType type, int count, IPlayerDataService player, GameSettings settings)
    {
        player.AddCurrency(type, count);
        settings.FlyLater(type, count);
    }
}
