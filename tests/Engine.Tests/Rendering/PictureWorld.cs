namespace Sixfold.Engine.Tests;

/// <summary>A world whose content has the test model at "Body" and what else the test writes.</summary>
public sealed class PictureWorld : IDisposable
{
    private readonly string folder = Directory.CreateTempSubdirectory("sixfold").FullName;
    private readonly IDisposable listener;
    private readonly List<string> errors = [];
    private readonly GameWindow? window;

    /// <param name="hasWindow">Draws, which needs a display.</param>
    /// <param name="files">Path and text of each.</param>
    public PictureWorld(bool hasWindow, params (string Path, string Text)[] files)
    {
        File.WriteAllBytes(Path.Combine(folder, "Body.glb"), TestModel.Glb());
        foreach (var (path, text) in files)
            File.WriteAllText(Path.Combine(folder, path), text);
        listener = Log.Listen(entry =>
        {
            if (entry.Level == LogLevel.Error)
                lock (errors)
                    errors.Add(entry.Text);
        });
        if (hasWindow)
            window = new GameWindow(new WindowOptions { Title = "test", Width = 64, Height = 64, IsHidden = true });
        World = new World(new WorldOptions { ContentFolders = [folder], IsHeadless = !hasWindow });
    }

    public World World { get; }

    /// <summary>Those that name this word.</summary>
    public int CountErrors(string word)
    {
        lock (errors)
            return errors.Count(e => e.Contains(word, StringComparison.Ordinal));
    }

    public void Frames(int count, float seconds = 0.1f)
    {
        for (var i = 0; i < count; i++)
        {
            if (window is null)
                World.Step(seconds);
            else
                window.Step(World, seconds);
        }
    }

    /// <summary>The colour in the middle of the next frame.</summary>
    public Color Middle()
    {
        byte[] picture = [];
        World.StartRoutine(Take(), FrameStage.FrameEnd);
        Frames(2);
        using var bitmap = SkiaSharp.SKBitmap.Decode(picture);
        var pixel = bitmap.GetPixel(bitmap.Width / 2, bitmap.Height / 2);
        return Color.FromBytes(pixel.Red, pixel.Green, pixel.Blue);

        System.Collections.IEnumerator Take()
        {
            yield return null;
            picture = World.Module<RenderModule>().TakePicture();
        }
    }

    public void Dispose()
    {
        World.Dispose();
        window?.Dispose();
        listener.Dispose();
        Directory.Delete(folder, recursive: true);
    }
}
