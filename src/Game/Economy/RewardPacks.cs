using Sixfold.Game.Combat;
using Sixfold.Game.Data;
using Sixfold.Game.Players;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Economy;

/// <summary>Hands out what the player is given. Money and things fly to their places in the lobby when those next appear.</summary>
internal static class RewardPacks
{
    public static RewardPack OfMoney(MoneyType type, int count) => new() { type = RewardType.Resource, resource = type, count = count };

    public static void Grant(RewardPack pack, GameSettings settings)
    {
        Belongings.Give(pack);
        if (pack.Money is not MoneyType.None and var money)
            settings.FlyLater(money, pack.count);
        else if (pack.Record is { } thing)
            (settings.flyItemId, settings.flyItemCount) = (thing.id, pack.count);
    }

    public static string NameOf(RewardPack pack, ILocaleService words) =>
        pack.Money is not MoneyType.None and var money ? NameOf(money, words) : pack.Record is { } thing ? NameOf(thing, words) : "";

    /// <summary>What a thing is called where it stands among others: a paint with its gun.</summary>
    public static string NameOf(ItemRecord item, ILocaleService words) =>
        item.Money is not MoneyType.None and var money ? NameOf(money, words)
        : DBManager.weaponSkinsTable.GetRecordByItemId(item.id) is { weapon.item: { } weapon } paint ? WeaponPictures.Name(words, weapon, paint)
        : words.GetItemName(item);

    private static string NameOf(MoneyType type, ILocaleService words) => type switch
    {
        MoneyType.SoftCurrency => words.GetString("ids_cash"),
        MoneyType.HardCurrency => words.GetString("ids_gold"),
        MoneyType.KeysCurrency => words.GetString("ids_keys"),
        _ => "",
    };
}
