using System.Numerics;
using Sixfold.Engine;
using Sixfold.Game.Arsenal;
using Sixfold.Game.Combat;
using Sixfold.Game.Tests.Core;

namespace Sixfold.Game.Tests.Lobby;

public sealed class CrosshairInspectTests
{
    [Fact]
    public void The_moving_parts_jump_apart_after_a_shot_and_glide_back()
    {
        using var game = new GameWorld();
        var view = new SceneObject("Tile", Canvas.Make("Screen").Transform).Add<CrosshairInspect>();
        view.m_CrosshairsLair = new SceneObject("Parts", view.Transform);
        view.SetCrosshairData(game.World.Content.Load<CrosshairData>("WeaponsAccessories/Crosshairs/Tripod"));
        view.SetCrosshairData(game.World.Content.Load<CrosshairData>("WeaponsAccessories/Crosshairs/Honeycomb"));
        view.SetWeaponCrosshairParameters(20, 30, 0.1f);
        view.AddCrosshairsSpread();
        game.Frames(1, 0.001f);
        // Every other side of it stands still.
        Assert.Equal([50, 20, 50, 20, 50, 20], Places().Select(static place => MathF.Round(place.Length())));
        game.Frames(60);
        Assert.All(Places(), place => Assert.Equal(20, place.Length(), 0.1f));

        IEnumerable<Vector2> Places() => view.m_CrosshairsLair.GetAllInChildren<Image>().Select(static part => part.Rect.AnchoredPosition);
    }
}
