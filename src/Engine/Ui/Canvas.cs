using System.Numerics;

namespace Sixfold.Engine;

/// <summary>
/// What interface is drawn on. A canvas over the screen fills it and measures reference pixels: its lower left corner is the
/// world's origin and one world unit is one such pixel, so places compare between canvases. A canvas in the world lies where
/// its transform says and is seen by its camera. Below another canvas it only changes the drawing order of its part.
/// </summary>
public sealed class Canvas : Component
{
    [Authored] private Camera? camera;
    [Authored] private bool isInWorld;
    [Authored] private int order;
    [Authored] private bool overridesOrder;

    private (Vector2 AnchorMin, Vector2 AnchorMax, Vector2 Position, Vector2 SizeDelta)? given;

    /// <summary>Draws into this camera's picture, after it; null draws over everything on the screen.</summary>
    public Camera? Camera { get => camera; set => Set(ref camera, value); }

    /// <summary>Lies in the 3D world instead of filling the screen.</summary>
    public bool IsInWorld { get => isInWorld; set => Set(ref isInWorld, value); }

    /// <summary>Among canvases of the same camera, lower first. Counts below another canvas only with <see cref="OverridesOrder"/>.</summary>
    public int Order { get => order; set => Set(ref order, value); }

    /// <summary>Lifts a part out of the order of its siblings, to <see cref="Order"/>.</summary>
    public bool OverridesOrder { get => overridesOrder; set => Set(ref overridesOrder, value); }

    /// <summary>Window pixels for one unit of the canvas.</summary>
    public float ScaleFactor => Root.isInWorld ? 1 : World.Module<CameraModule>().PixelScale;

    /// <summary>Width and height in its own units.</summary>
    public Vector2 Size => ((RectTransform)Transform).Size;

    /// <summary>The topmost canvas above, or this.</summary>
    public Canvas Root
    {
        get
        {
            var root = this;
            for (var at = Owner.Transform.Parent; at is not null; at = at.Parent)
                if (at.Owner.Get<Canvas>() is { } above)
                    root = above;
            return root;
        }
    }

    public bool IsRoot => Root == this;

    /// <summary>A new canvas over the whole screen in the scene that came last.</summary>
    public static Canvas Make(string name, int order = 0)
    {
        var thing = SceneObject.MakeRect(name);
        var rect = (RectTransform)thing.Transform;
        (rect.AnchorMin, rect.AnchorMax, rect.SizeDelta) = (Vector2.Zero, Vector2.One, Vector2.Zero);
        var canvas = thing.Add<Canvas>();
        canvas.Order = order;
        return canvas;
    }

    /// <summary>Settles all layouts now, for code that needs sizes before the frame's end.</summary>
    public static void LayOutNow() => World.Current.Module<LayoutModule>().LayOutNow();

    /// <summary>Has its size before anything on it is made.</summary>
    protected internal override void OnCreate() => World.Module<CanvasModule>().Fit(this);

    protected internal override void OnEnable() => World.Module<CanvasModule>().Add(this);

    protected internal override void OnDisable() => World.Module<CanvasModule>().Remove(this);

    /// <summary>Before it is made as large as the screen.</summary>
    internal void RememberRect(RectTransform rect) => given ??= (rect.AnchorMin, rect.AnchorMax, rect.AnchoredPosition, rect.SizeDelta);

    /// <summary>Below another canvas it takes the rectangle again that it was given for there; views are made first and hung up then.</summary>
    internal void OnParentChanged(RectTransform rect)
    {
        if (given is not { } own || IsRoot)
            return;
        given = null;
        (rect.AnchorMin, rect.AnchorMax, rect.AnchoredPosition, rect.SizeDelta) = own;
    }

    private void Set<T>(ref T field, T value)
    {
        field = value;
        if ((State & LifeState.Enabled) != 0)
            World.Module<CanvasModule>().Fit(this);
    }
}
