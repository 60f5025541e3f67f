using SkiaSharp;

namespace Sixfold.Engine;

/// <summary>A picture for models, sprites and the interface. It goes to the graphics card when first drawn.</summary>
[ReadBy(typeof(TextureReader))]
public unsafe class Texture : Asset, IPicture
{
    /// <summary>Pixels. A small picture, such as a bullet hole, has no detail to spare.</summary>
    private const float SmallestSide = 64;

    private byte[]? pixels;
    private uint id;
    private bool repeats;
    private int halvings;
    private int generation;

    /// <param name="width">Pixels.</param>
    /// <param name="height">Pixels.</param>
    /// <param name="pixels">Red, green, blue and opacity, a byte each, the upper row first; not premultiplied.</param>
    /// <param name="hasMipmaps">Kept smooth when drawn small.</param>
    public Texture(int width, int height, byte[] pixels, bool hasMipmaps = true)
    {
        if (width <= 0 || height <= 0 || pixels.Length != width * height * 4)
            throw new ArgumentException($"{pixels.Length} bytes are no picture of {width} x {height}.", nameof(pixels));
        (Width, Height, HasMipmaps, this.pixels) = (width, height, hasMipmaps, pixels);
    }

    private protected Texture(int width, int height) => (Width, Height) = (width, height);

    ~Texture() => GraphicsTrash.Add(GraphicsTrash.Kind.Texture, id, generation);

    /// <summary>One white pixel.</summary>
    public static Texture White { get; } = new(1, 1, [255, 255, 255, 255], hasMipmaps: false) { Name = "White" };

    public int Width { get; private protected set; }

    public int Height { get; private protected set; }

    public bool HasMipmaps { get; }

    /// <summary>Row 0 of what a camera drew is the lowest, of a loaded picture the highest.</summary>
    public virtual bool IsBottomUp => false;

    /// <summary>Goes on beyond its edges; else the edge's colour does.</summary>
    public bool Repeats
    {
        get => repeats;
        set
        {
            repeats = value;
            if (id != 0)
                SetWrap();
        }
    }

    /// <summary>Its name on the graphics card, for code that draws with OpenGL. Needs the window.</summary>
    public uint Id
    {
        get
        {
            if (id == 0 || generation != Gl.Generation)
                Upload();
            return id;
        }
        private protected set => (id, generation) = (value, Gl.Generation);
    }

    uint IPicture.TextureId => Id;

    /// <summary>Null when the bytes hold no picture.</summary>
    public static Texture? FromEncoded(ReadOnlySpan<byte> bytes, bool hasMipmaps = false)
    {
        if (bytes.IsEmpty)
            return null;
        using var data = SKData.CreateCopy(bytes);
        using var codec = SKCodec.Create(data);
        if (codec is null)
            return null;
        var info = new SKImageInfo(codec.Info.Width, codec.Info.Height, SKColorType.Rgba8888, SKAlphaType.Unpremul);
        var pixels = new byte[info.BytesSize];
        fixed (byte* start = pixels)
            if (codec.GetPixels(info, (nint)start) is not (SKCodecResult.Success or SKCodecResult.IncompleteInput))
                return null;
        return new Texture(info.Width, info.Height, pixels, hasMipmaps);
    }

    /// <summary>Made by drawing.</summary>
    internal static Texture Paint(int width, int height, Action<SKCanvas> draw, bool hasMipmaps = true)
    {
        using var surface = SKSurface.Create(new SKImageInfo(width, height, SKColorType.Rgba8888, SKAlphaType.Premul));
        draw(surface.Canvas);
        var pixels = new byte[width * height * 4];
        fixed (byte* start = pixels)
            surface.ReadPixels(new SKImageInfo(width, height, SKColorType.Rgba8888, SKAlphaType.Unpremul), (nint)start, width * 4, 0, 0);
        FillHoles(pixels);
        return new Texture(width, height, pixels, hasMipmaps);
    }

    /// <summary>Gives what is clear the picture's mean colour: soft edges mix with it, and black would show as a dark line.</summary>
    private static void FillHoles(Span<byte> pixels)
    {
        Span<long> sums = stackalloc long[4];
        for (var i = 0; i < pixels.Length; i += 4)
        {
            for (var c = 0; c < 3; c++)
                sums[c] += pixels[i + c] * pixels[i + 3];
            sums[3] += pixels[i + 3];
        }
        for (var i = 0; i < pixels.Length; i += 4)
            for (var c = 0; c < 3 && pixels[i + 3] == 0; c++)
                pixels[i + c] = (byte)(sums[c] / Math.Max(1, sums[3]));
    }

    /// <summary>Draws with the picture halved so many times, though not below <see cref="SmallestSide"/>. The texture must be bound.</summary>
    internal void SetDetail(int wantedHalvings)
    {
        if (halvings == wantedHalvings || !HasMipmaps)
            return;
        halvings = wantedHalvings;
        Gl.TexParameteri(Gl.Texture2D, Gl.TextureBaseLevel, Math.Min(halvings, Math.Max(0, (int)MathF.Log2(Math.Max(Width, Height) / SmallestSide))));
    }

    protected internal override void Release()
    {
        GraphicsTrash.Add(GraphicsTrash.Kind.Texture, id, generation);
        id = 0;
        GC.SuppressFinalize(this);
    }

    private void Upload()
    {
        Gl.Load();
        uint made;
        Gl.GenTextures(1, &made);
        (id, generation) = (made, Gl.Generation);
        Gl.BindTexture(Gl.Texture2D, id);
        Send(0, Width, Height, pixels!);
        if (HasMipmaps && int.IsPow2(Width) && int.IsPow2(Height))
            Gl.GenerateMipmap(Gl.Texture2D);
        else if (HasMipmaps)
            SendHalves();
        Gl.TexParameteri(Gl.Texture2D, Gl.TextureMinFilter, (int)(HasMipmaps ? Gl.LinearMipmapLinear : Gl.Linear));
        Gl.TexParameteri(Gl.Texture2D, Gl.TextureMagFilter, (int)Gl.Linear);
        SetWrap();
        // An asset can be read again from its file, so the copy in memory is not kept.
        if (Path.Length > 0)
            pixels = null;
    }

    /// <summary>
    /// Halves the picture here, down to a single pixel. Few have such sizes, mostly small ones of effects, and a software renderer would
    /// stand still for more than a frame when the first of them appears.
    /// </summary>
    private void SendHalves()
    {
        var (from, width, height) = (pixels!, Width, Height);
        for (var level = 1; width > 1 || height > 1; level++)
        {
            var (right, below) = (width > 1 ? 4 : 0, height > 1 ? width * 4 : 0);
            var (halfWidth, halfHeight) = (Math.Max(1, width / 2), Math.Max(1, height / 2));
            var half = new byte[halfWidth * halfHeight * 4];
            for (var i = 0; i < half.Length; i++)
            {
                var at = i / 4 / halfWidth * 2 * width * 4 + i / 4 % halfWidth * 8 + i % 4;
                half[i] = (byte)((from[at] + from[at + right] + from[at + below] + from[at + right + below] + 2) / 4);
            }
            Send(level, halfWidth, halfHeight, half);
            (from, width, height) = (half, halfWidth, halfHeight);
        }
    }

    private static void Send(int level, int width, int height, byte[] rows)
    {
        fixed (byte* start = rows)
            Gl.TexImage2D(Gl.Texture2D, level, (int)Gl.Rgba8, width, height, 0, Gl.Rgba, Gl.UnsignedByte, start);
    }

    private void SetWrap()
    {
        Gl.BindTexture(Gl.Texture2D, id);
        var wrap = (int)(repeats ? Gl.Repeat : Gl.ClampToEdge);
        Gl.TexParameteri(Gl.Texture2D, Gl.TextureWrapS, wrap);
        Gl.TexParameteri(Gl.Texture2D, Gl.TextureWrapT, wrap);
    }

    private sealed class TextureReader : ContentReader
    {
        public override IReadOnlyList<string> Endings { get; } = [".png", ".jpg"];

        public override object Decode(ContentFile file) =>
            FromEncoded(file.ReadBytes(), hasMipmaps: true) ?? throw new ContentException("this is no picture.");

        public override Asset Finish(object decoded, ContentFile file)
        {
            var texture = (Texture)decoded;
            texture.Repeats = true;
            return texture;
        }
    }
}
