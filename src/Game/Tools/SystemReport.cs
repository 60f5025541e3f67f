using System.Globalization;
using System.Runtime.InteropServices;
using System.Text.Json.Nodes;
using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Tools;

/// <summary>On what and in what state the game runs, by category. Nothing in it tells who plays.</summary>
internal static class SystemReport
{
    public static JsonObject Make()
    {
        var world = World.Current;
        var settings = ApplicationSettings.Instance;
        var screen = world.Module<CameraModule>().PixelSize;
        return new JsonObject
        {
            ["Build"] = new JsonObject { ["Version"] = settings.appVersion, ["Number"] = settings.appVersionCode, ["Debug"] = !settings.production },
            ["System"] = new JsonObject
            {
                ["OS"] = RuntimeInformation.OSDescription,
                ["Runtime"] = RuntimeInformation.FrameworkDescription,
                ["Processors"] = Environment.ProcessorCount,
                ["Memory"] = StringUtil.BytesToShortString(GC.GetGCMemoryInfo().TotalAvailableMemoryBytes),
            },
            ["Graphics"] = new JsonObject
            {
                ["Card"] = world.Options.IsHeadless ? "none" : RenderModule.GraphicsCard,
                ["Screen"] = string.Create(CultureInfo.InvariantCulture, $"{screen.X}x{screen.Y}"),
            },
            ["Game"] = new JsonObject
            {
                ["Scene"] = world.ActiveScene.Name,
                ["Language"] = LocaleService.Current?.CurrentLanguage,
                ["Seconds"] = (int)world.Clock.RealNow,
            },
        };
    }
}
