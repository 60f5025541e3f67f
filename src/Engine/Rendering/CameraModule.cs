using System.Numerics;

namespace Sixfold.Engine;

/// <summary>The cameras that are switched on, in the order they draw, and the screen they draw for.</summary>
public sealed class CameraModule : WorldModule
{
    /// <summary>Reference pixels that every view has: the width of a 5:4 window and the height of one of 21:9.</summary>
    private static readonly Vector2 LeastScreen = new(1600, 930);

    private readonly List<Camera> cameras = [];

    public IReadOnlyList<Camera> Cameras => cameras;

    /// <summary>The first that draws on the screen, else the first of all; what was destroyed in this frame no longer counts.</summary>
    public Camera? Main
    {
        get
        {
            Camera? other = null;
            foreach (var camera in cameras)
            {
                if (camera.IsDestroyed)
                    continue;
                if (camera.target is null)
                    return camera;
                other ??= camera;
            }
            return other;
        }
    }

    /// <summary>Pixels of the window, kept up to date by its loop.</summary>
    public Vector2 PixelSize { get; set; } = new(1920, 1080);

    /// <summary>
    /// Window pixels for one reference pixel. Lies halfway between what would fit 1920 to the width and 1080 to the height, so
    /// the interface keeps its size to the eye on narrow and wide screens. No window is too narrow or low for <see cref="LeastScreen"/>.
    /// </summary>
    public float PixelScale
    {
        get
        {
            var size = Vector2.Max(PixelSize, Vector2.One);
            var room = size / LeastScreen;
            return Math.Min(MathF.Sqrt(size.X / 1920 * size.Y / 1080), Math.Min(room.X, room.Y));
        }
    }

    /// <summary>The screen in reference pixels, the unit of screen points, fingers and canvases.</summary>
    public Vector2 ScreenSize => PixelSize / PixelScale;

    internal void Add(Camera camera)
    {
        cameras.Add(camera);
        Sort();
    }

    internal void Remove(Camera camera) => cameras.Remove(camera);

    internal void Sort()
    {
        // Insertion keeps the order of equals, which List.Sort does not.
        for (var i = 1; i < cameras.Count; i++)
            for (var j = i; j > 0 && cameras[j].Order < cameras[j - 1].Order; j--)
                (cameras[j], cameras[j - 1]) = (cameras[j - 1], cameras[j]);
    }
}
