using System.Diagnostics;
using System.Numerics;
using SkiaSharp;

namespace Sixfold.Engine;

/// <summary>
/// Draws every frame: the cameras in their order, each with the overlays it sees, then those of the whole screen. Cameras
/// that draw over each other share a picture of the options' render scale, which gets its effects once.
/// </summary>
public sealed unsafe class RenderModule : WorldModule
{
    private static readonly string[] Substitutes = ["llvmpipe", "softpipe", "SwiftShader", "GDI Generic", "Basic Render", "Apple Software"];

    /// <summary>What a frame can spare.</summary>
    private static readonly TimeSpan ShortWork = TimeSpan.FromMilliseconds(4);

    /// <summary>Kept, as only the window's own thread may ask for it.</summary>
    private static bool? hasGraphicsCard;

    private readonly List<IOverlay> overlays = [];
    private readonly List<Renderer> renderers = [];
    private readonly List<DrawTarget> targets = [];
    private readonly Action bindDestination;
    private readonly CardClock cardClock = new();
    private readonly HashSet<string> told = [];
    private CameraPass? pass;
    private Composer? composer;
    private OpenPicture open;
    private Vector2 screen;

    /// <summary>The scene whose programs are made.</summary>
    private Scene? prepared;

    /// <summary>What is left to make for other options.</summary>
    private IEnumerator<ShaderProgram>? coming;

    public RenderModule() => bindDestination = () => BindDestination(open.Destination, open.Viewport);

    public PictureOptions Options { get; } = new();

    /// <summary>What draws. Needs the window.</summary>
    public static string GraphicsCard
    {
        get
        {
            // The driver would give no name instead of an error.
            if (!Raylib_cs.Raylib.IsWindowReady())
                throw new InvalidOperationException("What draws is known only once a window is open.");
            Gl.Load();
            return Gl.RendererName;
        }
    }

    /// <summary>False when software stands in for a graphics card: the lowest options suit it. Needs the window when first asked.</summary>
    public static bool HasGraphicsCard => hasGraphicsCard ??= !Array.Exists(Substitutes, static name => GraphicsCard.Contains(name, StringComparison.OrdinalIgnoreCase));

    /// <summary>Calls to the graphics card in the last frame that drew triangles of the scene.</summary>
    public int DrawCalls => pass?.Calls ?? 0;

    /// <summary>Seconds that the graphics card itself worked on one of the last frames; 0 while nothing is known.</summary>
    public float CardSeconds => cardClock.Seconds;

    /// <summary>After every other module has settled what there is to see.</summary>
    public override int Order => 1000;

    internal List<Renderer> Renderers => renderers;

    internal List<SceneLight> Lights { get; } = [];

    internal List<Lamp> Lamps { get; } = [];

    public void AddOverlay(IOverlay overlay)
    {
        if (!overlays.Contains(overlay))
            overlays.Add(overlay);
    }

    public void RemoveOverlay(IOverlay overlay) => overlays.Remove(overlay);

    /// <summary>The whole screen as a PNG. Ask at the end of a frame: before, it is not drawn; after, it is gone.</summary>
    public byte[] TakePicture()
    {
        var size = World.Module<CameraModule>().PixelSize;
        var (width, height) = ((int)size.X, (int)size.Y);
        using var picture = new SKBitmap(new SKImageInfo(width, height, SKColorType.Rgba8888, SKAlphaType.Opaque));
        var rows = new byte[width * height * 4];
        fixed (byte* start = rows)
            Gl.ReadPixels(0, 0, width, height, Gl.Rgba, Gl.UnsignedByte, start);
        var pixels = picture.GetPixelSpan();
        fixed (byte* target = pixels)
            for (var y = 0; y < height; y++)
                rows.AsSpan((height - 1 - y) * width * 4, width * 4).CopyTo(new Span<byte>(target + y * width * 4, width * 4));
        using var data = picture.Encode(SKEncodedImageFormat.Png, 100);
        return data.ToArray();
    }

    /// <summary>Makes what the next picture of a place would have to wait for, if this window draws any.</summary>
    public void GetReady() => pass?.MakeShadows(Options);

    /// <summary>
    /// Makes what other options need, some of it in each frame that asks, as all at once would halt the picture. True once it is there.
    /// </summary>
    public bool GetReady(PictureOptions options)
    {
        coming ??= CameraPass.MakePrograms(options, World.Content).GetEnumerator();
        var start = Stopwatch.GetTimestamp();
        while (Stopwatch.GetElapsedTime(start) < ShortWork)
        {
            if (coming.MoveNext())
                continue;
            coming = null;
            pass?.MakeShadows(options);
            return true;
        }
        return false;
    }

    internal void Add(Renderer renderer)
    {
        renderer.Index = renderers.Count;
        renderers.Add(renderer);
    }

    internal void Remove(Renderer renderer)
    {
        if (renderer.Index < 0)
            return;
        var last = renderers[^1];
        renderers[renderer.Index] = last;
        last.Index = renderer.Index;
        renderers.RemoveAt(renderers.Count - 1);
        renderer.Index = -1;
    }

    protected internal override void OnDraw()
    {
        Gl.Load();
        Measure();
        GraphicsTrash.Empty();
        pass ??= new CameraPass();
        composer ??= new Composer();
        pass.BeginFrame();
        if (prepared != World.ActiveScene && HasGraphicsCard)
        {
            // What was begun for other options knows only the last scene's materials.
            coming = null;
            // The program's first picture waits for nothing, a scene's first for all.
            var waits = prepared is not null;
            prepared = World.ActiveScene;
            while (waits && !GetReady(Options))
            {
            }
        }
        SortOverlays();

        cardClock.Begin();
        BindDestination(null, new Vector4(0, 0, 1, 1));
        Gl.ClearColor(0, 0, 0, 1);
        Gl.Clear(Gl.ColorBufferBit | Gl.DepthBufferBit);
        var cameras = World.Module<CameraModule>().Cameras;
        var hidden = CountHidden(cameras);
        for (var i = 0; i < cameras.Count; i++)
        {
            // What was destroyed in this frame leaves the lists only at its end.
            if (cameras[i].IsDestroyed)
                continue;
            if (i >= hidden || cameras[i].target is not null || cameras[i].Get<BackgroundBlur>() is { Enabled: true })
                DrawCamera(cameras[i]);
            if (!HasOverlays(cameras[i]))
                continue;
            Close();
            DrawOverlays(cameras[i]);
        }
        Close();
        DrawOverlays(null);
        BindDestination(null, new Vector4(0, 0, 1, 1));
        SetPlainState();
        DropIdleTargets();
        cardClock.End();
    }

    /// <summary>Gives back the pictures of another size: while the window's edge is dragged each frame has its own, and those of thirty fill a graphics card.</summary>
    private void Measure()
    {
        var size = World.Module<CameraModule>().PixelSize;
        if (size == screen)
            return;
        screen = size;
        foreach (var target in targets)
            target.Release();
        targets.Clear();
    }

    /// <summary>How many of the first cameras lie behind an overlay that covers the whole screen.</summary>
    private int CountHidden(IReadOnlyList<Camera> cameras)
    {
        var count = 0;
        foreach (var overlay in overlays)
        {
            if (!overlay.CoversScreen)
                continue;
            if (overlay.SeenBy is null)
                return cameras.Count;
            for (var i = count; i < cameras.Count; i++)
                if (cameras[i] == overlay.SeenBy && cameras[i].target is null)
                    count = i + 1;
        }
        return count;
    }

    /// <summary>What a driver refuses is missing in the picture. The interface is there, and in it the options that ask for less.</summary>
    private void DrawCamera(Camera camera)
    {
        try
        {
            DrawWorld(camera);
        }
        catch (Exception error)
        {
            Tell(error, $"{camera}");
        }
    }

    private void DrawWorld(Camera camera)
    {
        if (!pass!.Prepare(camera, this, PictureSize(camera)))
            return;
        var effects = default(PictureEffects);
        effects.Add(camera, Options);
        if (open.IsOpen && !open.CanTake(camera))
            Close();
        var isFresh = !open.IsOpen;
        if (isFresh)
            Open(camera, effects);
        else
            open.Effects.Add(camera, Options);
        if (open.Target is { } target)
            target.Bind();
        else
            BindDestination(open.Destination, open.Viewport);
        // Into a destination itself, the first camera must not wipe out what lies there already.
        pass.Draw(camera, Options, keepsCoverage: !open.IsOpaque || open.Target is null, isFresh && open.Target is not null);
        Gl.Disable(Gl.ScissorTest);
    }

    /// <summary>Chooses where a camera and those drawing over it put their picture.</summary>
    private void Open(Camera camera, in PictureEffects effects)
    {
        var isOpaque = camera.clear == ClearMode.Sky || (camera.clear == ClearMode.Color && camera.background.A >= 1);
        var made = new OpenPicture { IsOpen = true, Destination = camera.target, Viewport = camera.viewport, IsOpaque = isOpaque, Effects = effects };
        var size = PictureSize(camera);
        if (ScaleOf(camera) == 1 && Options.Samples == 0 && !effects.Any)
        {
            open = made;
            return;
        }
        if (!isOpaque && camera is { target: not null, clear: ClearMode.Color })
        {
            // The picture is laid over what the texture holds, which still is the last frame's.
            BindDestination(camera.target, camera.viewport);
            Gl.ClearColor(0, 0, 0, 0);
            Gl.Clear(Gl.ColorBufferBit);
            Gl.Disable(Gl.ScissorTest);
        }
        // Where the card refuses it, nothing is open for those who draw over this camera.
        (made.Target, made.IsCoarse) = (TakeTarget((int)size.X, (int)size.Y), ScaleOf(camera) < 1);
        open = made;
    }

    /// <summary>Puts the open picture where it belongs.</summary>
    private void Close()
    {
        try
        {
            if (open is { IsOpen: true, Target: { } target })
                Close(target);
        }
        catch (Exception error)
        {
            Tell(error, nameof(Composer));
        }
        open = default;
    }

    private void Close(DrawTarget target)
    {
        var isSmooth = target.Samples > 0;
        if (!isSmooth && open.IsCoarse)
        {
            var smooth = TakeTarget(target.Width, target.Height);
            composer!.Smooth(target, smooth);
            target.Idle = 1;
            (target, isSmooth) = (smooth, true);
        }
        composer!.Compose(target, isSmooth, open.Effects, open.IsOpaque, bindDestination);
        Gl.Disable(Gl.ScissorTest);
        target.Idle = 1;
    }

    private void BindDestination(RenderTexture? texture, Vector4 viewport)
    {
        if (texture is null)
            Gl.BindFramebuffer(Gl.Framebuffer, 0);
        else
            texture.Target.Bind();
        var size = PixelsOf(texture);
        var (x, y) = ((int)MathF.Round(viewport.X * size.X), (int)MathF.Round(viewport.Y * size.Y));
        var (width, height) = ((int)MathF.Round(viewport.Z * size.X), (int)MathF.Round(viewport.W * size.Y));
        Gl.Viewport(x, y, width, height);
        // Clearing heeds only this.
        Gl.Enable(Gl.ScissorTest);
        Gl.Scissor(x, y, width, height);
    }

    /// <summary>Pixels that a camera's part of the picture is drawn with.</summary>
    private Vector2 PictureSize(Camera camera)
    {
        var size = PixelsOf(camera.target) * new Vector2(camera.viewport.Z, camera.viewport.W) * ScaleOf(camera);
        return Vector2.Max(Vector2.One, new Vector2(MathF.Round(size.X), MathF.Round(size.Y)));
    }

    private float ScaleOf(Camera camera) => Math.Clamp(Options.RenderScale, camera.isSharp ? 1 : 0.1f, 2);

    private Vector2 PixelsOf(RenderTexture? texture) => texture is null ? screen : new Vector2(texture.Width, texture.Height);

    private DrawTarget TakeTarget(int width, int height)
    {
        foreach (var known in targets)
        {
            if (known.Idle == 0 || known.Width != width || known.Height != height || known.Samples != Options.Samples)
                continue;
            known.Idle = 0;
            return known;
        }
        DrawTarget made;
        try
        {
            made = new DrawTarget(width, height, Options.Samples);
        }
        catch (InvalidOperationException error) when (Options.Samples > 0)
        {
            // Else nothing would be seen but the interface.
            Log.Warning($"{error.Message} It draws with one.");
            Options.HasSamples = false;
            made = new DrawTarget(width, height, Options.Samples);
        }
        targets.Add(made);
        return made;
    }

    private void DropIdleTargets()
    {
        for (var i = targets.Count - 1; i >= 0; i--)
        {
            if (++targets[i].Idle < 30)
                continue;
            targets[i].Release();
            targets.RemoveAt(i);
        }
    }

    private bool HasOverlays(Camera? camera)
    {
        foreach (var overlay in overlays)
            if (overlay.SeenBy == camera)
                return true;
        return false;
    }

    private void DrawOverlays(Camera? camera)
    {
        for (var i = 0; i < overlays.Count; i++)
        {
            var overlay = overlays[i];
            if (overlay.SeenBy != camera)
                continue;
            try
            {
                BindDestination(camera?.target, new Vector4(0, 0, 1, 1));
                SetPlainState();
                var size = PixelsOf(camera?.target);
                overlay.Draw((int)size.X, (int)size.Y);
            }
            catch (Exception error)
            {
                Tell(error, overlay.GetType().Name);
            }
            Raylib_cs.Rlgl.DrawRenderBatchActive();
        }
    }

    /// <summary>Once: what can't be drawn now fails in the next frame, too.</summary>
    private void Tell(Exception error, string where)
    {
        if (told.Add($"{error}"))
            Log.Exception(error, where);
    }

    /// <summary>What the window's own library expects to find.</summary>
    private static void SetPlainState()
    {
        Gl.Disable(Gl.ScissorTest);
        Gl.Disable(Gl.DepthTest);
        Gl.Disable(Gl.CullFaceTest);
        Gl.CullFace(Gl.Back);
        Gl.DepthMask(1);
        Gl.Enable(Gl.Blend);
        Gl.BlendFunc(Gl.SrcAlpha, Gl.OneMinusSrcAlpha);
        Gl.BindVertexArray(0);
        Gl.UseProgram(0);
        Gl.ActiveTexture(Gl.Texture0);
        Gl.BindTexture(Gl.Texture2D, 0);
    }

    /// <summary>By their order, equals as they were added. An order may change at any time, so this runs every frame.</summary>
    private void SortOverlays()
    {
        for (var i = 1; i < overlays.Count; i++)
            for (var j = i; j > 0 && overlays[j].Order < overlays[j - 1].Order; j--)
                (overlays[j], overlays[j - 1]) = (overlays[j - 1], overlays[j]);
    }

    /// <summary>A picture that cameras are drawing on.</summary>
    private struct OpenPicture
    {
        public bool IsOpen, IsOpaque, IsCoarse;
        public RenderTexture? Destination;
        public Vector4 Viewport;
        public DrawTarget? Target;
        public PictureEffects Effects;

        /// <summary>Whether this camera draws over what is there, in the same place. What is blurred stays behind.</summary>
        public readonly bool CanTake(Camera camera) =>
            Destination == camera.target && Viewport == camera.viewport && Effects.Blur is not { showsInView: true }
            && camera.clear is ClearMode.DepthOnly or ClearMode.Nothing;
    }
}
