using System.Numerics;

namespace Sixfold.Engine;

/// <summary>What a surface is made of. Shared by all who use it: change an <see cref="OwnCopy"/> to change one thing.</summary>
public sealed class Material : DataAsset
{
    private static int lastNumber;

    private readonly float[] packed = new float[20];
    private List<MaterialValue> values = [];
    private bool isStale = true;

    /// <summary>For what names no material.</summary>
    public static Material Default { get; } = new() { Name = "Default", BaseColor = new Color(0.72f, 0.73f, 0.75f) };

    [Authored]
    public Color BaseColor { get; set => Set(ref field, value); } = Color.White;

    /// <summary>0 for paint, cloth and skin, 1 for bare metal.</summary>
    [Authored]
    public float Metal { get; set => Set(ref field, value); }

    /// <summary>0 mirrors, 1 is dull.</summary>
    [Authored]
    public float Roughness { get; set => Set(ref field, value); } = 0.7f;

    /// <summary>Light of its own; black has none.</summary>
    [Authored]
    public Color Glow { get; set => Set(ref field, value); } = Color.Black;

    [Authored]
    public float GlowStrength { get; set => Set(ref field, value); } = 1;

    /// <summary>Multiplies the base colour.</summary>
    [Authored]
    public Texture? Texture { get; set; }

    /// <summary>In sizes of the texture; wraps where it repeats.</summary>
    [Authored]
    public Vector2 TextureOffset { get; set => Set(ref field, value); }

    /// <summary>How often the texture fits.</summary>
    [Authored]
    public Vector2 TextureScale { get; set => Set(ref field, value); } = Vector2.One;

    /// <summary>See-through by the opacity of colour and texture. Drawn after all solid things, far ones first.</summary>
    [Authored]
    public bool IsTransparent { get; set; }

    /// <summary>With transparency: adds its light to what is behind instead of covering it.</summary>
    [Authored]
    public bool IsAdditive { get; set => Set(ref field, value); }

    /// <summary>The texture's opacity cuts holes.</summary>
    [Authored]
    public bool IsCutout { get; set; }

    [Authored]
    public bool IsDoubleSided { get; set; }

    [Authored]
    public Shader? Shader { get; set; }

    /// <summary>Values for the shader, by name.</summary>
    [Authored]
    public List<MaterialValue> Values { get => values; set => values = value; }

    /// <summary>Sorts equal materials together.</summary>
    internal int Number { get; private set; } = ++lastNumber & 0xFFFF;

    internal Shader ShaderOrLit => Shader ?? Shader.Lit;

    /// <summary>What a program must be able to do for it, whatever it lies on.</summary>
    internal ShaderFeatures Features => (Texture is null ? ShaderFeatures.None : ShaderFeatures.Textured)
        | (IsCutout ? ShaderFeatures.Cutout : ShaderFeatures.None)
        | (IsTransparent ? ShaderFeatures.Transparent : ShaderFeatures.None);

    /// <summary>A material of the same look that can be changed alone.</summary>
    public Material OwnCopy()
    {
        var copy = new Material
        {
            Name = Name,
            BaseColor = BaseColor,
            Metal = Metal,
            Roughness = Roughness,
            Glow = Glow,
            GlowStrength = GlowStrength,
            Texture = Texture,
            TextureOffset = TextureOffset,
            TextureScale = TextureScale,
            IsTransparent = IsTransparent,
            IsAdditive = IsAdditive,
            IsCutout = IsCutout,
            IsDoubleSided = IsDoubleSided,
            Shader = Shader,
        };
        copy.values = values.ConvertAll(v => new MaterialValue { name = v.name, numbers = v.numbers, texture = v.texture });
        return copy;
    }

    /// <summary>As the shaders read it.</summary>
    internal float[] Packed
    {
        get
        {
            if (!isStale)
                return packed;
            isStale = false;
            Linear(BaseColor).CopyTo(packed, 0);
            (packed[4], packed[5], packed[6]) = (Metal, Roughness, IsAdditive ? 1 : 0);
            (Linear(Glow) * GlowStrength).CopyTo(packed, 8);
            (packed[12], packed[13], packed[14], packed[15]) = (TextureOffset.X, TextureOffset.Y, TextureScale.X, TextureScale.Y);
            return packed;
        }
    }

    /// <summary>Light as the shaders count it. Squares stand in for the exact curve: they undo themselves cheaply.</summary>
    internal static Vector4 Linear(Color color) => new(color.R * color.R, color.G * color.G, color.B * color.B, color.A);

    private void Set<T>(ref T field, T value)
    {
        field = value;
        isStale = true;
    }
}
