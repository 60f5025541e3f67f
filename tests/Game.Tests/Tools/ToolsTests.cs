using System.Numerics;
using Sixfold.Engine;
using Sixfold.Game.Data;
using Sixfold.Game.Tests.Core;
using Sixfold.Game.Tools;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Tests.Tools;

public sealed class ToolsTests : IDisposable
{
    private readonly GameWorld game = new GameWorld().Start();

    [Theory]
    [InlineData("W", 0, -2)]
    [InlineData("W S", 0, 0)]
    [InlineData("W D", 2, -2)]
    [InlineData("A", -2, 0)]
    public void The_camera_flies_where_it_looks(string keys, float x, float z)
    {
        var camera = new SceneObject("Camera").Add<FlyCamera>();
        camera.Speed = 2;
        var input = game.World.Module<InputModule>();
        foreach (var key in keys.Split(' '))
            input.Played.Down(Enum.Parse<Key>(key));
        game.Frames(4);
        var from = camera.Transform.LocalPosition;
        game.Frames(50);
        var way = camera.Transform.LocalPosition - from;
        Assert.Equal((x, 0, z), (MathF.Round(way.X, 2), MathF.Round(way.Y, 2), MathF.Round(way.Z, 2)));

        // A free pointer leaves it where it is.
        input.Played.Strike(Key.Backquote);
        game.Frames(3);
        from = camera.Transform.LocalPosition;
        game.Frames(10);
        Assert.Equal((false, from), (input.IsPointerCaptured, camera.Transform.LocalPosition));
    }

    [Theory]
    [InlineData(20_000, 90)]
    [InlineData(-20_000, -90)]
    public void The_camera_never_turns_over(float way, float pitch)
    {
        var camera = new SceneObject("Camera").Add<FlyCamera>();
        game.World.Module<InputModule>().Played.MoveTo(new Vector2(100, 100));
        game.Frames(2);
        game.World.Module<InputModule>().Played.MoveTo(new Vector2(100, 100 + way));
        game.Frames(3);
        Assert.Equal(pitch, camera.Transform.LocalAngles.X, 0.1);
    }

    [Theory]
    [InlineData(60, 60)]
    [InlineData(-5, 0)]
    public void An_option_changes_the_running_game(int value, int expected)
    {
        var options = new DebugOptions { CrosshairThreshold = value };
        Assert.Equal((expected, expected), (options.CrosshairThreshold, GameSettings.Instance.crosshairAccelerationThreshold));
        GameSettings.Instance.crosshairAccelerationThreshold = 7;
        options.OnPanelVisibilityChanged(true);
        Assert.Equal(7, options.CrosshairThreshold);
    }

    /// <summary>Whoever only plays may still report a fault.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void The_key_opens_the_panel_only_where_there_are_tools(bool isProduction)
    {
        game.World.Find<SettingsContainer>()!.AppSettings.production = isProduction;
        var tools = new SceneObject("Tools").Add<DebugTools>();
        game.Frames(2);
        Assert.Equal(isProduction, !tools.Exists());
        game.World.Module<InputModule>().Played.Strike(Key.F8);
        game.Frames(5);
        Assert.Equal((isProduction, !isProduction), (BugReporter.IsOpened, game.World.Find<DebugPanel>() is not null));
        Assert.True(FrontLayer.IsTaken);
    }

    public void Dispose() => game.Dispose();
}
