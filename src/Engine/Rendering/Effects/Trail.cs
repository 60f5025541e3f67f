using System.Numerics;

namespace Sixfold.Engine;

/// <summary>A ribbon along the way its object took.</summary>
public sealed class Trail : Renderer, IAnimated
{
    private const int MostPoints = 64;

    /// <summary>Plain colour when empty. Needs <see cref="Material.IsTransparent"/>.</summary>
    public Material? material;

    /// <summary>Seconds until a point of it is gone.</summary>
    public float time = 0.4f;

    /// <summary>Metres, at the object and at the end.</summary>
    public Vector2 width = new(0.1f, 0);

    public Color color = Color.White;

    public Color endColor = Color.White.WithAlpha(0);

    /// <summary>Metres between its points.</summary>
    public float step = 0.05f;

    /// <summary>Draws on while the object moves; else the trail only fades.</summary>
    public bool isDrawing = true;

    private readonly (Vector3 Place, float Age)[] points = new (Vector3, float)[MostPoints];
    private int count;
    private Bounds bounds;

    public override Bounds Bounds => count > 0 ? bounds : new Bounds(Transform.Position, Transform.Position);

    /// <summary>Forgets the way so far: after a jump, or nothing would show but a line across the map.</summary>
    public void Clear() => count = 0;

    void IAnimated.Animate(float seconds)
    {
        for (var i = 0; i < count; i++)
            points[i].Age += seconds;
        var here = Transform.Position;
        if (isDrawing)
        {
            // The newest point is at the object itself; it stays behind once the object is a step away.
            if (count < 2 || Vector3.DistanceSquared(points[1].Place, here) >= step * step)
            {
                count = Math.Min(count + 1, MostPoints);
                for (var i = count - 1; i > 0; i--)
                    points[i] = points[i - 1];
            }
            points[0] = (here, 0);
        }
        // The oldest point goes once the next one is too old as well: the way of a long frame is seen at least once.
        while (count > 0 && points[Math.Max(0, count - 2)].Age >= time)
            count--;
        bounds = new Bounds(here, here);
        for (var i = 0; i < count; i++)
            bounds = bounds.With(new Bounds(points[i].Place - new Vector3(width.X), points[i].Place + new Vector3(width.X)));
    }

    internal override void Collect(DrawList list)
    {
        if (count < 2 || list.IsForShadows)
            return;
        var first = list.Quads.Count;
        var (lastA, lastB, lastShade) = (Vector3.Zero, Vector3.Zero, 0u);
        for (var i = 0; i < count; i++)
        {
            var place = points[i].Place;
            var way = points[Math.Max(0, i - 1)].Place - points[Math.Min(count - 1, i + 1)].Place;
            var side = Vector3.Cross(way, place - list.Eye);
            var at = Math.Clamp(points[i].Age / time, 0, 1);
            side = side.LengthSquared() > 1e-12f ? Vector3.Normalize(side) * ((width.X + (width.Y - width.X) * at) / 2) : Vector3.Zero;
            var shade = Vertex.PackLight(Material.Linear(Color.Lerp(color, endColor, at)));
            var (a, b) = (place - side, place + side);
            if (i > 0)
                list.Quads.Add(lastA, lastB, b, a, Vector3.UnitY, new Vector2(0, at), Vector2.One, lastShade, shade);
            (lastA, lastB, lastShade) = (a, b, shade);
        }
        list.AddQuads(material ?? ParticleLook.Plain, first, points[0].Place);
    }

    protected internal override void OnEnable()
    {
        base.OnEnable();
        count = 0;
        World.Module<AnimationModule>().Add(this);
    }

    protected internal override void OnDisable()
    {
        base.OnDisable();
        World.Module<AnimationModule>().Remove(this);
    }
}
