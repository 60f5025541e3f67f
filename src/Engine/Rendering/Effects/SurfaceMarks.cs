using System.Numerics;

namespace Sixfold.Engine;

/// <summary>Small pictures that stay on walls and ground for a while, such as bullet holes. Where there are too many, the oldest goes.</summary>
public sealed class SurfaceMarks : Renderer
{
    /// <summary>Of its seconds, a mark fades through the last.</summary>
    private const float FadeTime = 2;

    /// <summary>Needs <see cref="Material.IsTransparent"/>.</summary>
    public Material? material;

    public int most = 64;

    /// <summary>Seconds.</summary>
    public float lifetime = 12;

    /// <summary>Metres above what it lies on, for ground that is drawn higher than it is.</summary>
    public float lift = 0.004f;

    private Mark[] marks = [];
    private int next;
    private double lastEnd;
    private Bounds bounds;

    public SurfaceMarks() => castsShadow = false;

    public override Bounds Bounds => bounds;

    /// <param name="place">On the surface.</param>
    /// <param name="normal">Away from it.</param>
    /// <param name="size">Metres across.</param>
    /// <param name="turn">Degrees about the normal.</param>
    public void Add(Vector3 place, Vector3 normal, float size, float turn)
    {
        if (marks.Length != most)
            (marks, next) = (new Mark[most], 0);
        var isFirst = Time.Now >= lastEnd;
        var aside = Math.Abs(normal.Y) > 0.9f ? Vector3.UnitX : Vector3.UnitY;
        var right = Vector3.Transform(Vector3.Normalize(Vector3.Cross(aside, normal)), Quaternion.CreateFromAxisAngle(normal, float.DegreesToRadians(turn))) * (size / 2);
        lastEnd = Time.Now + lifetime;
        marks[next] = new Mark(place, normal, right, Vector3.Cross(normal, right), lastEnd);
        next = (next + 1) % most;
        var around = new Bounds(place - new Vector3(size), place + new Vector3(size));
        bounds = isFirst ? around : bounds.With(around);
    }

    internal override void Collect(DrawList list)
    {
        if (list.IsForShadows || Time.Now >= lastEnd)
            return;
        var first = list.Quads.Count;
        foreach (var mark in marks)
        {
            if (mark.End <= Time.Now)
                continue;
            var shade = Vertex.PackLight(new Vector4(1, 1, 1, Math.Min(1, (float)(mark.End - Time.Now) / FadeTime)));
            var way = list.Eye - mark.Place;
            var height = Vector3.Dot(way, mark.Normal);
            if (height <= 0)
                continue;
            // It lies above the surface, moved there towards the eye, so that it is seen in its place however flat the view. From afar the depth is
            // too coarse to tell it from what it lies on.
            var nearer = Math.Min(0.5f, (lift + way.Length() * 0.0008f) / height);
            list.Quads.Add(
                Raise(-mark.Right - mark.Up), Raise(mark.Right - mark.Up), Raise(mark.Right + mark.Up), Raise(mark.Up - mark.Right),
                mark.Normal, Vector2.Zero, Vector2.One, shade, shade);

            Vector3 Raise(Vector3 corner) => Vector3.Lerp(mark.Place + corner, list.Eye, nearer);
        }
        // Below whatever else is transparent: smoke floats before the wall.
        list.AddQuads(material ?? ParticleLook.Plain, first, list.Eye + new Vector3(0, 0, 1000));
    }

    private readonly record struct Mark(Vector3 Place, Vector3 Normal, Vector3 Right, Vector3 Up, double End);
}
