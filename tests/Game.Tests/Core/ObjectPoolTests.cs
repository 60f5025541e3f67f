using System.Numerics;
using System.Runtime.CompilerServices;
using Sixfold.Engine;
using Sixfold.Game.Core;

namespace Sixfold.Game.Tests.Core;

public class ObjectPoolTests
{
    [Fact]
    public void A_screen_that_is_gone_is_not_held_by_what_it_took_or_gave_back()
    {
        using var game = new GameWorld();
        game.World.Step(0.02f);
        var screen = UseScreen();
        game.World.Step(0.02f);
        GC.Collect();
        Assert.False(screen.IsAlive);
    }

    [MethodImpl(MethodImplOptions.NoInlining)]
    private static WeakReference UseScreen()
    {
        var screen = new SceneObject("Screen");
        var row = new SceneObject("Row", screen.Transform);
        var (kept, returned) = (Take(), Take());
        ObjectPool.Return(returned);
        Assert.Same(returned, Take());
        ObjectPool.Return(returned);
        screen.Destroy();
        Assert.True(kept.IsDestroyed);
        return new WeakReference(screen);

        SceneObject Take() => ObjectPool.Take(row, Vector3.Zero, Quaternion.Identity, screen.Transform);
    }
}
