using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Economy;
using Sixfold.Game.Hud;
using Sixfold.Game.Players;
using Sixfold.Game.Tests.Profiles;
using Xunit.Abstractions;

namespace Sixfold.Game.Tests.Economy;

/// <summary>Whether cases still hold something new for a player who comes back night after night.</summary>
public sealed class CaseSupplyTests(ITestOutputHelper output)
{
    private const int Players = 16, Evenings = 8, WinsOfAnEvening = 6;

    private static IapProductsSettings Products => World.Current.Content.Load<IapProductsSettings>("Settings/IapProductsSettings")!;

    [Fact]
    public void Cases_still_bring_something_new_in_the_second_week()
    {
        var drops = Enumerable.Range(1, Players).SelectMany(Play).ToLookup(static drop => drop.Evening, static drop => drop.IsNew);
        var shares = Enumerable.Range(0, Evenings).Select(evening => drops[evening].Average(static isNew => isNew ? 100 : 0)).ToList();
        output.WriteLine($"Something new in {string.Join(", ", shares.Select(static share => $"{share:0}"))} of 100 cases.");
        Assert.True(shares[^4..].Average() > 35);
    }

    /// <summary>Each win brings a case and keys, and the player opens the dearest case possible.</summary>
    private static List<(int Evening, bool IsNew)> Play(int seed)
    {
        using var game = new PlayerGame();
        URandom.core.seed = seed;
        game.GiveFirstItems();
        game.User.isMetaTutorialFinished = true;
        List<(int, bool)> drops = [];
        for (var win = 0; win < Evenings * WinsOfAnEvening; win++)
        {
            new MatchReward(game.Data, GameSettings.Instance).TakePlain();
            while (DBManager.chestTable.Where(CanOpen).MaxBy(static box => box.item!.Cost) is { } box)
            {
                game.Data.AddCurrency(MoneyType.KeysCurrency, -box.item!.Cost);
                var drop = CaseDraw.Open(box, Products);
                drops.Add((win / WinsOfAnEvening, Belongings.IsUnique(drop.Item) && !drop.IsDuplicate));
            }
        }
        return drops;

        bool CanOpen(ChestRecord box) => box.ChestType == ChestType.RarityChest && UserDBManager.userInventory.HasItem(box.idItem) && box.item!.Cost <= game.Data.KeysCurrency;
    }
}
