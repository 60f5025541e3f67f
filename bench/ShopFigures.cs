using Sixfold.Engine.Tests;

namespace Sixfold.Bench;

/// <summary>How long a player waits in the shop after a click, on a machine without a graphics card.</summary>
public sealed class ShopFigures : IFigure
{
    private const double MostForPage = 500, MostForStore = 100;

    public string Name => "shop";

    public IEnumerable<Measure> Run()
    {
        using var folder = new TestFolder();
        // The first start makes the player, and the second one leads to the lobby.
        PlayedProgram.SkipLessons(folder.Root);
        string[] orders =
        [
            "wait LoadingLogo", "gone LoadingLogo 60", "wait Play 20", "sleep 2",
            // Its last card, on each page.
            "click ShopTab", "wait Cards/Prime", "sleep 1", "click CashTab", "wait Cards/Prime", "sleep 1", "click GoldTab", "wait Cards/Prime", "sleep 1", "click gold_80/Cost", "wait StoreWindow",
        ];
        var answered = PlayedProgram.Run(folder.Root, orders, "--size", "1280x720").Answered;

        yield return After("click ShopTab", "shop: from the menu to its last card", MostForPage);
        yield return After("click CashTab", "shop: from a tab to its last card", MostForPage);
        yield return After("click gold_80/Cost", "shop: from a price to the store's window", MostForStore);

        Measure After(string click, string name, double most)
        {
            var at = Array.IndexOf(orders, click);
            return new Measure(name, (answered[at + 1] - answered[at]) * 1000, most, "ms");
        }
    }
}
