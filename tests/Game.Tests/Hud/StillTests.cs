using System.Numerics;
using Sixfold.Engine;
using Sixfold.Game.Tests.Combat;

namespace Sixfold.Game.Tests.Hud;

public sealed class StillTests
{
    /// <summary>What is made anew each frame has to be cleared away in the middle of a fight.</summary>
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

        // Other things of the world may need something now and then.
        Assert.Equal(0, Enumerable.Range(0, 20).Min(_ => BytesOf(frames: 10)));

        long BytesOf(int frames)
        {
            var before = GC.GetAllocatedBytesForCurrentThread();
            for (var i = 0; i < frames; i++)
                arena.World.Step(1 / 60f);
            return GC.GetAllocatedBytesForCurrentThread() - before;
        }
    }
}
