using System.Numerics;

namespace Sixfold.Engine;

/// <summary>
/// Shows the models and particles that hang below its object as one picture of the interface: in the order of siblings, faded
/// by groups and cut by masks, and by its own rectangle. They measure canvas units: a person of 1.8 metres, scaled by 200, is
/// 360 high. No other camera sees them.
/// </summary>
public sealed class ModelView : Graphic
{
    /// <summary>The layer of all that is shown this way, which cameras leave out unless they are told otherwise.</summary>
    public const int Layer = 31;

    private const float Depth = 1000;
    private const int MostPixels = 2048;

    // Copies of a living view get one of their own.
    [Authored] private Camera? eye;

    private RenderTexture? picture;

    protected internal override void OnCreate() => eye ??= MakeEye();

    /// <summary>It is seen in this frame: the eye looks, from where the layout has put the rectangle.</summary>
    internal override void Prepare()
    {
        if (World.Options.IsHeadless)
            return;
        SetLayer(Transform);
        var pixels = Vector2.Clamp(Rect.Size * World.Module<CameraModule>().PixelScale, Vector2.One, new Vector2(MostPixels));
        var (width, height) = ((int)MathF.Ceiling(pixels.X), (int)MathF.Ceiling(pixels.Y));
        if (picture is null || picture.Width != width || picture.Height != height)
        {
            picture?.Release();
            picture = new RenderTexture(width, height);
            Redraw();
        }
        var scale = MathF.Abs(Transform.WorldScale.Y);
        eye!.target = picture;
        eye.orthographicSize = Math.Max(0.001f, Rect.Size.Y * scale / 2);
        (eye.near, eye.far) = (scale, 2 * Depth * scale);
        eye.Transform.LocalPosition = new Vector3((Rect.Min + Rect.Max) / 2, Depth);
        eye.Enabled = true;
    }

    internal override void Build(MeshBuilder mesh)
    {
        if (picture is not null)
            mesh.AddPicture(picture, Rect.Min, Rect.Max, new Vector4(0, 0, 1, 1), ShownColor);
    }

    /// <summary>Until it is known to be seen again.</summary>
    protected internal override void OnLateFrame() => eye!.Enabled = false;

    protected internal override void OnEnable()
    {
        base.OnEnable();
        eye!.Enabled = false;
    }

    protected internal override void OnDisable()
    {
        base.OnDisable();
        eye!.Enabled = false;
    }

    protected internal override void OnDestroy() => picture?.Release();

    private Camera MakeEye()
    {
        var thing = new SceneObject("Eye", Transform);
        thing.Add<LayoutElement>().IgnoresLayout = true;
        var made = thing.Add<Camera>();
        (made.Order, made.layerMask, made.clear, made.background, made.isSharp) = (-1000, 1 << Layer, ClearMode.Color, Color.Clear, true);
        return made;
    }

    private static void SetLayer(Transform at)
    {
        foreach (var child in at.ChildList)
        {
            child.Owner.Layer = Layer;
            SetLayer(child);
        }
    }
}
