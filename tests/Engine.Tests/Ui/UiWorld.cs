using System.Numerics;

namespace Sixfold.Engine.Tests;

/// <summary>A headless world with the real content and a canvas of 1920 × 1080, played by hand.</summary>
public sealed class UiWorld : IDisposable
{
    public UiWorld()
    {
        World = new World(new WorldOptions { ClockStart = LateClock.Start });
        Canvas = Engine.Canvas.Make("Screen").Transform;
        World.Step(0.02f);
    }

    public World World { get; }

    public Transform Canvas { get; }

    public PlayedInput Played => World.Module<InputModule>().Played;

    /// <summary>A copy of a template, with its middle at a place of the screen.</summary>
    public T Put<T>(string template, float x = 960, float y = 540) where T : Component
    {
        var thing = World.Content.Load<SceneObject>(template)!.Copy(Canvas);
        thing.Transform.Position = new Vector3(x, y, 0);
        World.Step(0.02f);
        return thing.Get<T>()!;
    }

    public RectTransform Rect(string name, float width, float height, Transform? parent = null)
    {
        var rect = (RectTransform)new SceneObject(name, parent ?? Canvas).Transform;
        rect.SizeDelta = new Vector2(width, height);
        return rect;
    }

    /// <summary>Steps until all that was lined up is played, and a little more.</summary>
    public void Play(int more = 2)
    {
        while (Played.IsPlaying)
            World.Step(0.02f);
        for (var i = 0; i < more; i++)
            World.Step(0.02f);
    }

    public void Dispose() => World.Dispose();
}
