namespace Sixfold.Game.Core;

/// <summary>Fetches game content that a device installs apart from the program.</summary>
public interface IExpansionDownloader
{
    bool IsAvailable { get; }

    /// <summary>Null when the device has none.</summary>
    string? GetExpansionFolder();

    /// <summary>Null when the file is missing.</summary>
    string? GetMainPath(string folder);

    /// <inheritdoc cref="GetMainPath"/>
    string? GetPatchPath(string folder);

    void Fetch();
}
