namespace Sixfold.Engine.Tests;

/// <summary>A world whose content has the test models "Body" and "Sign" and what else the test writes.</summary>
public sealed class PictureWorld : IDisposable
{
    private readonly TestFolder content;
    private readonly TestLog log = new();
    private readonly GameWindow? window;

    /// <param name="hasWindow">Draws, which needs a display.</param>
    /// <param name="files">Path and text of each.</param>
    public PictureWorld(bool hasWindow, params (string Path, string Text)[] files)
    {
        content = new TestFolder(files);
        File.WriteAllBytes(Path.Combine(content.Root, "Body.glb"), TestModel.Glb());
        File.WriteAllBytes(Path.Combine(content.Root, "Sign.glb"), TestModel.Sign());
        if (hasWindow)
            window = new GameWindow(new WindowOptions { Title = "test", Width = 64, Height = 64, IsHidden = true });
        World = new World(new WorldOptions { ContentFolders = [content.Root], IsHeadless = !hasWindow, ClockStart = LateClock.Start });
    }

    public World World { get; }

    /// <inheritdoc cref="TestLog"/>
    public IReadOnlyList<string> Errors => log.Errors;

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
        using var bitmap = Picture();
        var pixel = bitmap.GetPixel(bitmap.Width / 2, bitmap.Height / 2);
        return Color.FromBytes(pixel.Red, pixel.Green, pixel.Blue);
    }

    /// <summary>The next frame.</summary>
    public SkiaSharp.SKBitmap Picture()
    {
        byte[] picture = [];
        World.StartRoutine(Take(), FrameStage.FrameEnd);
        Frames(2);
        return SkiaSharp.SKBitmap.Decode(picture);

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
        log.Dispose();
        content.Dispose();
    }
}
