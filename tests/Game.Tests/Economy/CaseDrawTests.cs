using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Economy;
using Sixfold.Game.Players;
using Sixfold.Game.Tests.Profiles;

namespace Sixfold.Game.Tests.Economy;

public sealed class CaseDrawTests : IDisposable
{
    private const int RareCase = 3, Mp5 = 439;

    private readonly PlayerGame game = new();

    private static IapProductsSettings Products => World.Current.Content.Load<IapProductsSettings>("Settings/IapProductsSettings")!;

    private static ChestRecord Box => DBManager.chestTable.GetRecordById<ChestRecord>(RareCase)!;

    public void Dispose() => game.Dispose();

    [Fact]
    public void Twenty_thousand_draws_follow_the_table()
    {
        const int Draws = 20_000;
        URandom.core.seed = 6;
        var loot = Box.Loot;
        var drawn = Enumerable.Range(0, Draws).Select(_ => CaseDraw.Draw(loot)).CountBy(static entry => entry).ToDictionary();
        var all = loot.Sum(static entry => entry.dropChance);
        foreach (var entry in loot)
        {
            var chance = entry.dropChance / all;
            var deviation = Math.Sqrt(Draws * chance * (1 - chance));
            Assert.InRange(drawn.GetValueOrDefault(entry), (Draws * chance) - (3 * deviation), (Draws * chance) + (3 * deviation));
        }
    }

    [Fact]
    public void A_player_who_has_everything_gets_each_things_gold()
    {
        game.User.isMetaTutorialFinished = true;
        foreach (var entry in Box.Loot)
            Belongings.Give(Item(entry), 1);
        for (var i = 0; i < 40; i++)
        {
            var (gold, cash) = (game.Data.HardCurrency, game.Data.SoftCurrency);
            var drop = CaseDraw.Settle(Box, Products);
            var isMoney = drop.Item.ItemType == DBItemType.Resource;
            Assert.Equal(!isMoney, drop.IsDuplicate);
            var paid = isMoney ? drop.Entry.count : ResalePrice.Of(drop.Item, Products);
            Assert.Equal(paid, game.Data.HardCurrency - gold + (game.Data.SoftCurrency - cash));
        }
    }

    [Fact]
    public void The_rarer_a_second_thing_is_the_more_gold_it_brings()
    {
        var prices = ((string[])["Regatta", "Thicket", "Glacier", "Molten", "Borealis"])
            .Select(static paint => ResalePrice.Of(DBManager.itemTable.First(item => item.name == paint), Products)).ToList();
        Assert.Equal(prices.Order(), prices);
        Assert.True(prices[^1] > prices[0]);
    }

    [Fact]
    public void A_newcomer_gets_the_weapon_that_his_walk_goes_on_with()
    {
        game.User.isMetaTutorialFinished = false;
        for (var i = 0; i < 5; i++)
            Assert.Equal((Mp5, false), (CaseDraw.Settle(Box, Products) is var drop ? drop.Item.id : 0, drop.IsDuplicate));
        Assert.Equal(1, UserDBManager.userInventory.GetItemCount(Mp5));
        var free = DBManager.chestTable.GetRecordById<ChestRecord>(ChestsData.Instance.GetAdChest)!;
        Assert.True(Enumerable.Range(0, 40).Select(_ => CaseDraw.Settle(free, Products).Item.id).Distinct().Count() > 2);
    }

    private static ItemRecord Item(ChestItem entry) => DBManager.itemTable.GetRecordById<ItemRecord>(entry.itemId)!;
}
