using System.Numerics;
using SkiaSharp;

namespace Sixfold.Engine;

/// <summary>
/// Soft darkness on the ground below a body: without any, people seem to float in the shade, and everywhere where the player's
/// options leave out shadows that move.
/// </summary>
public sealed class GroundShadow : Renderer
{
    /// <summary>How far below the body the ground may be, in metres.</summary>
    private const float Depth = 4;

    /// <summary>Darkness of a single spot. Under a standing character four of them lie over each other.</summary>
    private const float Dark = 0.45f;

    /// <summary>Of the darkness, where the body throws a shadow besides.</summary>
    private const float BesideShadow = 0.55f;

    /// <summary>Above the ground, so that it also lies on a rug.</summary>
    private const float Lift = 0.03f;

    // Seen flat across the ground, a smaller copy would be taken, whose darkness reaches its edges: squares would show.
    private static readonly Material Darkness = new() { Shader = Shader.Unlit, IsTransparent = true, Texture = Texture.Paint(64, 64, PaintSpot, hasMipmaps: false) };

    /// <summary>Names of the parts that darken the ground. The first stands above it.</summary>
    public List<string> parts = [];

    /// <summary>Layers of what is ground. Where there is none, it is level with the object.</summary>
    public List<string> layers = [];

    /// <summary>0 to 1. Below the player's own body, which isn't drawn, full darkness would look like a stain.</summary>
    public float Strength { get; set; } = 1;

    private Transform[] bodies = [];
    private int mask;

    public GroundShadow() => castsShadow = false;

    /// <summary>Only the object's place: a shadow must not count when the body is measured.</summary>
    public override Bounds Bounds => new(Transform.Position, Transform.Position);

    internal override Bounds Reach => new(Transform.Position - new Vector3(1.2f, Depth, 1.2f), Transform.Position + new Vector3(1.2f, 0.1f, 1.2f));

    protected internal override void OnEnable()
    {
        base.OnEnable();
        bodies = [.. parts.Select(p => Owner.FindDeep(p)).OfType<SceneObject>().Select(o => o.Transform)];
        mask = World.Content.LayerMask([.. layers]);
    }

    internal override void Collect(DrawList list)
    {
        if (bodies.Length == 0)
            return;
        var (ground, up) = (Transform.Position, Vector3.UnitY);
        if (Physics.RayCast(bodies[0].Position, -Vector3.UnitY, out var hit, Depth, mask))
            (ground, up) = (hit.Point, hit.Normal);
        var ahead = Vector3.Normalize(Vector3.Cross(up, Vector3.UnitX));
        var right = Vector3.Cross(ahead, up);
        var first = list.Quads.Count;
        var darkness = Dark * Strength * (World.Module<RenderModule>().Options.HasLiveShadows ? BesideShadow : 1);
        foreach (var body in bodies)
        {
            // What is higher darkens more of the ground, but less.
            var height = Math.Max(0, Vector3.Dot(body.Position - ground, up));
            var center = body.Position - up * (Vector3.Dot(body.Position - ground, up) - Lift);
            var (x, y) = (right * (0.26f + height * 0.3f), ahead * (0.26f + height * 0.3f));
            var shade = Vertex.PackLight(new Vector4(0, 0, 0, darkness / (1 + height)));
            list.Quads.Add(center - x - y, center + x - y, center + x + y, center - x + y, up, Vector2.Zero, Vector2.One, shade, shade);
        }
        list.AddQuads(Darkness, first, ground);
    }

    private static void PaintSpot(SKCanvas canvas)
    {
        using var shader = SKShader.CreateRadialGradient(new SKPoint(32, 32), 31, [SKColors.White, SKColors.White.WithAlpha(150), SKColors.White.WithAlpha(0)], [0, 0.45f, 1], SKShaderTileMode.Clamp);
        using var paint = new SKPaint { Shader = shader };
        canvas.DrawPaint(paint);
    }
}
