using System.Globalization;
using Sixfold.Engine;
using Sixfold.Game.Boot;
using Sixfold.Game.Core;
using Sixfold.Game.Ui;

namespace Sixfold.Desktop;

/// <summary>
/// Says in a window of its own why the game can't start, since a player who started it by a double click sees no terminal.
/// </summary>
internal static class StartAlert
{
    /// <summary>Shows the message until the player closes it.</summary>
    public static void Show(StartOptions options)
    {
        using var window = new GameWindow(options.Window with { IsFullscreen = false });
        using var world = new World(new WorldOptions { IsHeadless = false });
        window.ShowIcon(world.Content.Load<Sprite>("Textures/Ui/Logo")!);
        App.Initialize(boots: false);
        var driver = options.IsDriven ? new Driver(world) : null;
        LoadingBar? bar = null;
        window.Run(world, () =>
        {
            if (bar is null && LocaleService.Current is { } locale)
                bar = Make(locale, options.DataFolder);
            driver?.Step();
        });
    }

    private static LoadingBar Make(LocaleService locale, string folder)
    {
        var world = World.Current;
        var canvas = Canvas.Make("Screen");
        var bar = world.Content.Load<LoadingBar>("LoadingBar")!.Copy(canvas.Transform);
        foreach (var part in bar.Transform.Children.ToList())
            part.Owner.SetActive(false);

        bar.ShowAlert(
            locale.GetString("ids_boot_error_title"), string.Format(CultureInfo.InvariantCulture, locale.GetString("ids_boot_folder_used"), Label.Escape(folder)),
            locale.GetString("ids_leave_game"), () => world.Quit());
        return bar;
    }
}
