/*
 * Measures how many bytes the running thread allocates while a world steps, for a match screen, a
 * moving and aiming player, and the arsenal dialog. A test first builds its scene and lets it run,
 * so that loading and first-time work fall outside the count. It then hands the world to
 * LeastGarbage and expects exactly zero.
 */
using System.Numerics;
using Sixfold.Engine;
using Sixfold.Game.Arsenal;
using Sixfold.Game.Core;
using Sixfold.Game.Tests.Combat;
using Sixfold.Game.Tests.Core;
using Sixfold.Game.Tests.Profiles;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Tests.Hud;

/// <summary>What is made anew each frame has to be cleared away in the middle of a fight.</summary>
[Collection(nameof(Alone))]
public sealed class GarbageTests
{
    [Fact]
    public void A_screen_on_which_nothing_happens_makes_no_garbage()
    {
        using var arena = new Arena();
        arena.World.Content.Load<SceneObject>("Characters/Match/Camera")!.Copy();
        var canvas = Canvas.Make("Screen").Transform;
        foreach (var part in (string[])["Sights", "Hud/Marks", "Hud/Harm", "Hud/Middle", "Hud/Badges", "Hud/Health", "Hud/Clock", "Hud/KillFeed", "Hud/Announcer", "Hud/Emoticons"])
            arena.World.Content.Load<SceneObject>("Ui/Match/" + part)!.Copy(canvas);
        arena.Add(isPlayers: true, Vector3.Zero, 0, "Kestrel");
        arena.Add(isPlayers: false, new Vector3(0, 0, -12), 1);
        arena.Step(3);

        Assert.Equal(0, LeastGarbage(arena.World, rounds: 20));
    }

    [Fact]
    public void Walking_and_aiming_allocate_nothing()
    {
        using var game = new HandsOn("Kestrel");
        game.Played.Down(Key.W).Press(MouseButton.Right);
        game.Play(1);
        var place = new Vector2(900, 500);
        Assert.Equal(0, LeastGarbage(game.World, rounds: 6, () =>
        {
            // The offset alternates between -4 and +4, so the pointer swings between 896 and 900
            // and ends each round where it began.
            for (var i = 0; i < 30; i++)
                game.Played.MoveTo(place += new Vector2(i % 2 * 8 - 4, 0));
        }));
    }

    [Fact]
    public void The_arsenal_at_rest_makes_no_garbage()
    {
        using var game = new PlayerGame();
        game.GiveFirstItems();
        game.World.LayViews();
        App.Instance.Get<DialogsService>()!.CreateDialog(ViewName.ArsenalScreen);
        game.Until(() => game.World.FindAll<ArsenalItem>().Count() > 3);
        game.Frames(100);
        Assert.Equal(0, LeastGarbage(game.World, rounds: 20));
    }

    /// <summary>Bytes of the calmest round. The runtime and other things of the world need something now and then.</summary>
    private static long LeastGarbage(World world, int rounds, Action? play = null) => Enumerable.Range(0, rounds).Min(_ =>
    {
        // The input is prepared before the counter is read, so its own allocations are not held
        // against the world. What follows is 30 steps of 0.02, and a single round without
        // allocation is enough for a minimum of 0.
        play?.Invoke();
        var before = GC.GetAllocatedBytesForCurrentThread();
        for (var i = 0; i < 30; i++)
            world.Step(0.02f);
        return GC.GetAllocatedBytesForCurrentThread() - before;
    });
}
