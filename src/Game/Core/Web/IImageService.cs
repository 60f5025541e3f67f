using Sixfold.Engine;

namespace Sixfold.Game.Core;

/// <summary>
/// Pictures from the web, downloaded once and kept in memory and on disk.
/// Only for whoever builds on the game, which itself uses <c>World.Content</c>.
/// </summary>
public interface IImageService
{
    /// <param name="url">Where it lies.</param>
    /// <param name="callback">Gets null when there is no such picture.</param>
    void DownloadOrLoadTexture(string url, Action<Sprite?>? callback);

    void DownloadOrLoadTexture(string url, string fileName, Action<Sprite?>? callback);

    /// <summary>From memory or disk; null when it is in neither.</summary>
    Sprite? LoadTexture(string fileName);

    bool InCache(string fileName);

    bool InDisk(string fileName);
}
