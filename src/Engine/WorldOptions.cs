namespace Sixfold.Engine;

/// <summary>How a world runs. The defaults suit a test: no window, nothing written to disk.</summary>
public sealed record WorldOptions
{
    /// <summary>Folders that content is looked for in; the first that has a file wins.</summary>
    public IReadOnlyList<string> ContentFolders { get; init; } = ContentFolder.FindAll();

    /// <summary>Where preferences and records lie; null keeps everything in memory.</summary>
    public string? DataFolder { get; init; }

    /// <summary>True when nothing is drawn and there is no window.</summary>
    public bool IsHeadless { get; init; } = true;

    /// <summary>Scenes and assets are read by another thread; false makes each load take exactly one frame.</summary>
    public bool LoadsInBackground { get; init; }

    /// <summary>Seconds that the clock shows at first. Tests begin late, as in a program that has run for weeks.</summary>
    public double ClockStart { get; init; }
}
