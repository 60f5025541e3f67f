using System.Numerics;
using System.Runtime.CompilerServices;

namespace Sixfold.Engine;

/// <summary>A flat picture that stands in the world, seen from both sides.</summary>
public class WorldPicture : Renderer
{
    private const float SpritePixels = 256;

    private static readonly ConditionalWeakTable<Sprite, Texture> Painted = [];

    /// <summary>Metres; a height or width of 0 follows from the other and the picture's shape.</summary>
    public Vector2 size = new(1, 0);

    public Color color = Color.White;

    /// <summary>Turns towards the camera.</summary>
    public bool facesCamera;

    private readonly Material ownMaterial = new() { Shader = Shader.Unlit, IsTransparent = true, IsDoubleSided = true };

    public WorldPicture() => castsShadow = false;

    [Authored]
    public Texture? Texture { get => ownMaterial.Texture; set => ownMaterial.Texture = value; }

    /// <summary>A picture of the interface, painted once for the distance it is seen from.</summary>
    [Authored]
    public Sprite? Sprite
    {
        get;
        set
        {
            field = value;
            if (value is not null)
                Texture = Painted.GetValue(value, Paint);
        }
    }

    public override Bounds Bounds
    {
        get
        {
            var half = FullSize / 2;
            return new Bounds(new Vector3(-half, facesCamera ? -half.X : 0), new Vector3(half, facesCamera ? half.X : 0)).Through(Transform.WorldMatrix);
        }
    }

    private Vector2 FullSize
    {
        get
        {
            var shape = Texture is { } texture ? (float)texture.Width / texture.Height : 1;
            return size.Y == 0 ? new Vector2(size.X, size.X / shape) : size.X == 0 ? new Vector2(size.Y * shape, size.Y) : size;
        }
    }

    internal override void Collect(DrawList list)
    {
        if (Texture is null || list.IsForShadows)
            return;
        var matrix = Transform.WorldMatrix;
        var (half, center) = (FullSize / 2, matrix.Translation);
        var right = facesCamera ? list.Right * Transform.WorldScale.X : new Vector3(matrix.M11, matrix.M12, matrix.M13);
        var up = facesCamera ? list.Up * Transform.WorldScale.Y : new Vector3(matrix.M21, matrix.M22, matrix.M23);
        (right, up) = (right * half.X, up * half.Y);
        var shade = Vertex.PackLight(Material.Linear(color));
        var (top, bottom) = Texture.IsBottomUp ? (1f, 0f) : (0f, 1f);
        var first = list.Quads.Count;
        list.Quads.Add(center - right - up, center + right - up, center + right + up, center - right + up, Vector3.UnitZ, new Vector2(0, top), new Vector2(1, bottom), shade, shade);
        list.AddQuads(ownMaterial, first, center);
    }

    private static Texture Paint(Sprite sprite)
    {
        var scale = SpritePixels / Math.Max(sprite.Size.X, sprite.Size.Y);
        var (width, height) = (Math.Max(1, (int)(sprite.Size.X * scale)), Math.Max(1, (int)(sprite.Size.Y * scale)));
        return Texture.Paint(width, height, canvas => sprite.Source.Draw(canvas, width, height));
    }
}
