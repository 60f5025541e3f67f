using System.Numerics;
using Sixfold.Engine;
using Sixfold.Game.Combat;

namespace Sixfold.Game.Tests.Combat;

/// <summary>Who lays the mark of his sight on a foe hits him there.</summary>
public sealed class SightTests
{
    /// <summary>Of 1080.</summary>
    private const float MostPixels = 3;

    [Theory]
    [InlineData("Kestrel")]
    [InlineData("MP5")]
    [InlineData("Wren")]
    [InlineData("Raven")]
    [InlineData("Bulwark")]
    [InlineData("Hexad")]
    public void The_mark_of_a_sight_lies_where_bullets_go(string weapon)
    {
        using var game = new HandsOn(weapon);
        var held = game.Player.Get<Inventory>()!.Held!;
        game.Played.Press(MouseButton.Right);
        game.Step(0.3f);
        AssertTrue("standing", seconds: 3.3f);
        game.Played.Down(Key.W);
        AssertTrue("walking", seconds: 1);
        game.Played.Up(Key.W).Down(Key.D);
        AssertTrue("walking aside", seconds: 1);
        game.Played.Up(Key.D).Press();
        game.Step(0.05f);
        game.Played.Release();
        game.Step(0.3f);
        AssertTrue("after a shot", seconds: 0.5f);
        game.Played.Strike(Key.Space);
        AssertTrue("jumping and landing", seconds: 1.3f);

        // The hands still sink while the aim rises.
        game.Played.Release(MouseButton.Right);
        game.Player.Teleport(game.Player.Position + new Vector3(0, 3, 0), game.Player.Rotation);
        while (game.Player.Position.Y > 0.8f)
            game.World.Step(1 / 61f);
        game.Played.Press(MouseButton.Right);
        game.Step(0.2f);
        AssertTrue("aiming in a fall", seconds: 0.5f);

        void AssertTrue(string when, float seconds)
        {
            for (var end = game.World.Clock.Now + seconds; game.World.Clock.Now < end;)
            {
                game.World.Step(1 / 61f);
                var mark = held.firstPersonObject!.Get<FirstPersonShootableWeaponProperties>()!.ReticleLocation1!.Transform.Position;
                var seen = game.Camera.Get<Camera>()!.WorldToScreen(mark);
                var off = Vector2.Distance(new Vector2(seen.X, seen.Y), game.World.Module<CameraModule>().ScreenSize / 2);
                Assert.True(off < MostPixels, $"{when}, the mark is {off:0.0} pixels beside the middle");
            }
        }
    }

    [Theory]
    [InlineData("Kestrel", 2)]
    [InlineData("Merlin", 4)]
    [InlineData("Albatross", 12)]
    public void A_sight_brings_things_as_near_as_it_says(string weapon, float times)
    {
        using var game = new HandsOn(weapon);
        game.Played.Press(MouseButton.Right);
        game.Step(0.3f);
        Assert.Equal(times, game.Camera.Zoom, times * 0.03f);
    }

    /// <summary>The pane and its thin frame stand around the dot; all else of the gun keeps below it.</summary>
    [Theory]
    [InlineData("Kestrel")]
    [InlineData("Goshawk")]
    [InlineData("Toucan")]
    public void Who_looks_through_a_pane_sees_his_foe_and_not_the_gun(string weapon)
    {
        const float Free = 45;
        using var game = new HandsOn(weapon);
        var held = game.Player.Get<Inventory>()!.Held!;
        game.Played.Press(MouseButton.Right);
        game.Step(1);

        var (eye, middle) = (game.Camera.Get<Camera>()!, game.World.Module<CameraModule>().ScreenSize / 2);
        var body = held.firstPersonObject!.FindDeep("Body")!;
        var seen = body.Get<ModelRenderer>()!.Model!.Nodes.First(static node => node.Name == "Body").Mesh!.Positions
            .Select(corner => eye.WorldToScreen(body.Transform.ToWorld(corner))).Where(static place => place.Z > 0).ToList();
        Assert.NotEmpty(seen);
        Assert.DoesNotContain(seen, place => Math.Abs(place.X - middle.X) < Free && Math.Abs(place.Y - middle.Y) < Free);
    }
}
