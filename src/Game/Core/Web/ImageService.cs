using System.Collections;
using Sixfold.Engine;

namespace Sixfold.Game.Core;

/// <inheritdoc cref="IImageService"/>
/// <remarks>Only for whoever builds on the game, which itself uses <c>World.Content</c>.</remarks>
public sealed class ImageService(IRoutineExecuter executer) : IImageService
{
    /// <summary>Seconds of game time.</summary>
    private const float TIMEOUT = 15;

    private const long MostBytes = 16 << 20;

    private static readonly HttpClient Web = new() { MaxResponseContentBufferSize = MostBytes };

    private readonly Dictionary<string, Sprite> _cache = [];
    private readonly Dictionary<string, List<Action<Sprite?>?>> _downloadingQueu = [];

    public void DownloadOrLoadTexture(string url, Action<Sprite?>? callback) => DownloadOrLoadTexture(url, url.GetMd5Hash(), callback);

    public void DownloadOrLoadTexture(string url, string fileName, Action<Sprite?>? callback)
    {
        if (LoadTexture(fileName) is { } known)
        {
            callback?.Invoke(known);
            return;
        }
        if (_downloadingQueu.TryGetValue(fileName, out var waiting))
        {
            waiting.Add(callback);
            return;
        }
        _downloadingQueu.Add(fileName, [callback]);
        executer.Execute(Download(url, fileName));
    }

    public Sprite? LoadTexture(string fileName)
    {
        if (_cache.TryGetValue(fileName, out var known))
            return known;
        if (DiskStorage.Read(fileName) is not { } bytes)
            return null;
        if (Sprite.FromBytes(bytes) is { } read)
            return _cache[fileName] = read;
        // Damaged: the next request downloads it again.
        DiskStorage.Remove(fileName);
        return null;
    }

    public bool InCache(string fileName) => _cache.ContainsKey(fileName);

    public bool InDisk(string fileName) => DiskStorage.Exists(fileName);

    private static void LogError(string message) => Log.Error("[ImageService]" + message);

    private IEnumerator Download(string url, string fileName)
    {
        using var cancel = new CancellationTokenSource();
        var request = Get(url, cancel.Token);
        var elapsed = 0f;
        while (!request.IsCompleted && (elapsed += Time.Delta) < TIMEOUT)
            yield return null;

        Finish(fileName, request.IsCompletedSuccessfully ? request.Result : []);
        cancel.Cancel();
    }

    /// <summary>A malformed address makes the returned task fail, instead of throwing at the caller.</summary>
    private static async Task<byte[]> Get(string url, CancellationToken cancel) => await Web.GetByteArrayAsync(url, cancel).ConfigureAwait(false);

    private void Finish(string fileName, byte[] bytes)
    {
        var texture = bytes.Length == 0 ? null : Sprite.FromBytes(bytes);
        if (texture is not null)
            Keep(fileName, bytes, texture);
        else
            LogError((bytes.Length == 0 ? "Can'not load image data:" : "Can'not parse image data:") + fileName);

        _downloadingQueu.Remove(fileName, out var waiting);
        foreach (var callback in waiting!)
            callback?.Invoke(texture);
    }

    private void Keep(string fileName, byte[] bytes, Sprite texture)
    {
        _cache[fileName] = texture;
        try
        {
            DiskStorage.Write(fileName, bytes);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            LogError(error.Message);
        }
    }
}
