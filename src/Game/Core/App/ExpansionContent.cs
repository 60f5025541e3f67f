using System.Collections;
using Sixfold.Engine;

namespace Sixfold.Game.Core;

/// <summary>Content that may be installed apart from the program. A desktop always has all of it.</summary>
public static class ExpansionContent
{
    /// <summary>An asset that can be loaded only when the content is there.</summary>
    public const string Marker = "MirrowenResourceAvailableChecker";

    private static readonly PerWorld<IExpansionDownloader?> downloader = new();

    /// <summary>Null where nothing is installed apart.</summary>
    public static ref IExpansionDownloader? Downloader => ref downloader.Value;

    public static bool IsThere => World.Current.Content.Has(Marker);

    /// <summary>Asks for what is missing. False when the device knows no such files.</summary>
    public static bool FetchMissing()
    {
        if (Downloader is not { IsAvailable: true } source || source.GetExpansionFolder() is not { } folder)
            return false;
        var main = source.GetMainPath(folder);
        var patch = source.GetPatchPath(folder);
        Log.Info("Main = ..." + Shorten(main, folder));
        Log.Info("Patch = ..." + Shorten(patch, folder));
        if (main is null || patch is null)
            source.Fetch();
        return true;
    }

    /// <summary>Looks twice a second until the content is there.</summary>
    public static IEnumerator WaitUntilThere()
    {
        do
            yield return Wait.Seconds(0.5f);
        while (!IsThere);
    }

    private static string Shorten(string? path, string folder) =>
        path is null ? " NOT AVAILABLE" : path.StartsWith(folder, StringComparison.Ordinal) ? path[folder.Length..] : path;
}
