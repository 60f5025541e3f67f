using System.Numerics;
using Sixfold.Engine;
using Sixfold.Game.Combat;

namespace Sixfold.Game.Tests.Combat;

public sealed class CrosshairTests
{
    [Fact]
    public void A_shot_throws_the_scope_at_the_eye_for_a_moment()
    {
        using var game = new HandsOn("Heron");
        var scope = game.World.Content.Load<SceneObject>("Ui/Match/Sights")!.Copy(Canvas.Make("Sights").Transform).FindDeep("Scope")!;
        game.Step(1);
        game.Played.Press(MouseButton.Right);
        game.Play(1);
        var calm = scope.Transform.WorldScale.Y;
        Assert.True(scope.IsActiveInHierarchy);
        game.Played.Press();
        game.Play(0.05f);
        Assert.True(scope.Transform.WorldScale.Y > calm * 1.02f);
        game.Step(1);
        Assert.Equal(calm, scope.Transform.WorldScale.Y, 0.001f);
    }

    /// <summary>Pellets that stray by 19 of 360 units of their way, however their shooter moves; adrenaline halves that.</summary>
    [Fact]
    public void Its_parts_stand_where_the_next_bullet_may_still_go()
    {
        using var game = new HandsOn("Bulwark");
        var sights = game.World.Content.Load<SceneObject>("Ui/Match/Sights")!.Copy(Canvas.Make("Sights").Transform);
        var parts = sights.GetInChildren<CrosshairsMonitor>(evenInactive: true)!.crosshair!.Transform;
        game.Step(0.3f);
        AssertTrue(19);
        game.Played.Down(Key.W).Down(Key.LeftShift);
        AssertTrue(19);
        Assert.True(game.Player.IsSprinting);
        game.Played.Press();
        AssertTrue(19);
        game.Player.GetAbility<Adrenaline>()!.InjectAdrenalin(5, influenceOnSpread: true);
        game.World.Step(1 / 60f);
        AssertTrue(9.5f);
        foreach (var window in (Vector2[])[new(1280, 1024), new(2560, 1080)])
        {
            game.World.Module<CameraModule>().PixelSize = window;
            AssertTrue(9.5f);
        }

        void AssertTrue(float spread)
        {
            for (var i = 0; i < 40; i++)
            {
                game.World.Step(1 / 60f);
                var half = MathF.Tan(float.DegreesToRadians(game.Camera.Get<Camera>()!.fieldOfView / 2));
                var seen = parts.Children.OfType<RectTransform>().Max(part => part.AnchoredPosition.Length()) / (game.World.Module<CameraModule>().ScreenSize.Y / 2) * half * 360;
                Assert.Equal(spread, seen, 0.5f);
            }
        }
    }
}
