using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Tests.Core;

internal static class WorldExtensions
{
    public static void Frames(this World world, int count, float seconds = 0.02f)
    {
        for (var i = 0; i < count; i++)
            world.Step(seconds);
    }

    /// <summary>The ground of all screens, which the boot would lay.</summary>
    public static ViewsContainer LayViews(this World world)
    {
        var ground = world.Content.Load<ViewsContainer>("ViewsContainer")!.Copy();
        world.Keep(ground.Owner);
        ground.GiveLayersTo(App.Instance.Get<DialogsService>()!);
        return ground;
    }
}
