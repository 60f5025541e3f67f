/*
 * Measures case openings in two ways. `Run` first plays the whole program by orders and reads the
 * frame times and the length of the film from its answers. `LeftBehind` then builds a headless
 * world in this process, opens cases there through the dialogs' own click handlers and compares
 * the managed memory before and after.
 */
using System.Globalization;
using Sixfold.Engine;
using Sixfold.Engine.Tests;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Economy;
using Sixfold.Game.Players;
using Sixfold.Game.Ui;

namespace Sixfold.Bench;

/// <summary>
/// Opening a case on a machine without a graphics card: frames while the strip rolls, how long the film takes, and what thirty cases leave
/// in memory.
/// </summary>
public sealed class CaseFigures : IFigure
{
    private const int RareCase = 3, Cases = 30;

    public string Name => "case";

    public IEnumerable<Measure> Run()
    {
        using var folder = new TestFolder();
        PlayedProgram.SkipLessons(folder.Root);
        string[] orders =
        [
            "wait LoadingLogo", "gone LoadingLogo 60", "wait RareCase 30", "earn 10 Keys", "sleep 2", "click RareCase", "wait Unlock 10", "sleep 1.5", "click Unlock", "wait Strip 10", "sleep 0.3", "pace",
            "sleep 2", "pace", "wait Results 20",
        ];
        var (_, answered, answers) = PlayedProgram.Run(folder.Root, orders, "--size", "1280x720");
        // The last pace is the one asked for while the strip rolls. The first word of its answer
        // is dropped, as the rest are parsed as numbers: the frame first, then the longest.
        var pace = Array.ConvertAll(answers[Array.LastIndexOf(orders, "pace")].Split(' ')[1..], static word => double.Parse(word, CultureInfo.InvariantCulture));
        yield return new Measure("case: a frame while the strip rolls", pace[0], 33, "ms");
        yield return new Measure("case: the longest of them", pace[1], 50, "ms");
        // Runs from the click to the last order, the wait for the results, so that wait has to
        // stay at the end of the list.
        var seconds = answered[^1] - answered[Array.IndexOf(orders, "click Unlock")];
        // The same seconds are judged from both sides: 7 holds, 4 is too short and 10 too long.
        yield return new Measure("case: from the unlock to the prize, at least", seconds, 5, "s", 1, IsMoreBetter: true);
        yield return new Measure("case: from the unlock to the prize, at most", seconds, 9, "s");
        yield return new Measure($"case: left behind by {Cases} in a row", LeftBehind(), 10, "MB");
    }

    /// <summary>
    /// Gives megabytes of managed memory. The steps build on each other: the dialogs service must
    /// run before it is given the layers, and the keys must be there before a case is unlocked.
    /// </summary>
    private static double LeftBehind()
    {
        using var world = new World(new WorldOptions { IsHeadless = true });
        world.Content.Load<SceneObject>("Settings")!.Copy();
        App.Initialize(boots: false);
        var dialogs = App.Instance.Get<DialogsService>()!;
        while (dialogs.GetStatus() != ServiceStatus.Running)
            Step();
        // Moves the enumerator on once, so `Init` runs as far as its first yield.
        DBManager.Init(null, fromAdmin: false).MoveNext();
        var ground = world.Content.Load<ViewsContainer>("ViewsContainer")!.Copy();
        ground.Get<CanvasGroup>()!.Alpha = 1;
        ground.GiveLayersTo(dialogs);
        UserDBManager.user.Current.isMetaTutorialFinished = true;
        // Pays for all 40 openings, ten to warm up and thirty that are measured.
        App.Instance.Get<IPlayerDataService>()!.AddCurrency(MoneyType.KeysCurrency, 1000);
        // The first ones bring their pictures and models, which stay.
        for (var i = 0; i < 10; i++)
            Open();
        var before = Used();
        for (var i = 0; i < Cases; i++)
            Open();
        return (Used() - before) / 1e6;

        void Step() => world.Step(1 / 20f);

        // Goes once through a case in game time: 20 steps of 1/20 s let the unlock view come up,
        // 200 give the film ten seconds and 5 let the dialog close. With fewer steps a later
        // `Find` could come too early.
        void Open()
        {
            new CaseOpeningData(RareCase).Show();
            for (var i = 0; i < 20; i++)
                Step();
            world.Find<CaseUnlock>()!.OnUnlockClick();
            for (var i = 0; i < 200; i++)
                Step();
            world.Find<CaseOpeningDialog>()!.OnCloseClick();
            for (var i = 0; i < 5; i++)
                Step();
        }
    }

    /// <summary>
    /// An object with a finalizer outlives the collection that finds it dead, and may hold others.
    /// Collecting in several rounds lets such chains go, so they don't count as left behind.
    /// </summary>
    private static double Used()
    {
        for (var i = 0; i < 3; i++)
        {
            GC.Collect();
            GC.WaitForPendingFinalizers();
        }
        return GC.GetTotalMemory(forceFullCollection: true);
    }
}
