using System.Numerics;

namespace Sixfold.Engine;

/// <summary>Draws what one camera sees into whatever is bound.</summary>
internal sealed unsafe class CameraPass
{
    private const int ShadowSize = 2048, SmallShadowSize = 1024, StillShadowSize = 3072;

    private readonly PoseStream poses = new();
    private readonly QuadStream quads = new();
    private readonly DrawList seen;
    private readonly DrawList lit;
    private readonly ShadowMap liveShadows = new();
    private readonly ShadowMap stillShadows = new();
    private readonly Outlook outlook = new();
    private readonly TriangleSieve sieve;
    private readonly Action drawSky;
    private ShaderProgram? sky;
    private uint frameBuffer;
    private FrameValues values;
    private Matrix4x4 fromClip;
    private Matrix4x4 lastShadow;
    private (SceneLight Light, Matrix4x4 Matrix) lastStill;
    private ShadowMap? shadows;
    private ClearMode clear;
    private Vector2 size;

    public CameraPass()
    {
        (seen, lit, sieve) = (new DrawList(poses, quads), new DrawList(poses, quads), new TriangleSieve(poses));
        drawSky = DrawSky;
    }

    /// <summary>Calls in this frame that drew something.</summary>
    public int Calls => seen.Calls + lit.Calls;

    public void BeginFrame()
    {
        poses.Clear();
        lastShadow = default;
        seen.Calls = lit.Calls = 0;
    }

    /// <summary>Takes the memory for shadows, which may last longer than a frame.</summary>
    public void MakeShadows(PictureOptions options)
    {
        if (options.HasLiveShadows)
            liveShadows.Make(SizeOfLive(options));
        else
            stillShadows.Make(StillShadowSize);
    }

    /// <summary>Finds what the camera sees and draws its shadows. False when there is nothing, so that nothing need be bound.</summary>
    /// <param name="camera">Switched on.</param>
    /// <param name="module">Knows all there is to see.</param>
    /// <param name="size">Pixels of the picture it is drawn at.</param>
    public bool Prepare(Camera camera, RenderModule module, Vector2 size)
    {
        this.size = size;
        var projection = camera.Projection;
        var view = camera.View;
        var frustum = new Frustum(view * projection);
        quads.Clear();
        var place = camera.Transform.WorldMatrix;
        seen.Begin(frustum, place, isForShadows: false);
        // A graphics card draws what is hidden faster than it tells so. Small views have little to hide.
        seen.Outlook = !RenderModule.HasGraphicsCard && module.Options.Samples == 0
            && camera is { clear: ClearMode.Sky, target: null } && camera.viewport == new Vector4(0, 0, 1, 1) ? outlook : null;
        seen.Outlook?.Begin(view * projection, size);
        // How much one pixel shows of what is a metre away.
        var pixel = 2 * (camera.orthographicSize > 0 ? camera.orthographicSize : MathF.Tan(float.DegreesToRadians(camera.fieldOfView) / 2)) / size.Y * module.Options.Tolerance;
        seen.Tolerance = camera.orthographicSize > 0 ? (0, pixel) : (pixel, 0);
        // A size of 1 fills the picture's height.
        var smallest = camera.orthographicSize > 0 ? 0 : module.Options.SmallestSize * 2 * MathF.Tan(float.DegreesToRadians(camera.fieldOfView) / 2);
        foreach (var renderer in module.Renderers)
        {
            if (renderer.IsDestroyed || renderer.isOnlyShadow || (camera.layerMask & (1 << renderer.Owner.Layer)) == 0)
                continue;
            var bounds = renderer.Reach;
            if (frustum.Sees(bounds) && bounds.Radius * 2 >= smallest * Vector3.Distance(bounds.Center, place.Translation))
                renderer.Collect(seen);
        }
        clear = camera.clear;
        if (seen.Count == 0 && clear is ClearMode.DepthOnly or ClearMode.Nothing)
            return false;

        var light = module.Lights.Count > 0 ? module.Lights[^1] : SceneLight.Default;
        shadows = light.shadowStrength <= 0 || seen.Count == 0 ? null : module.Options.HasLiveShadows ? liveShadows : light == SceneLight.Default ? null : stillShadows;
        if (shadows == liveShadows)
            DrawLiveShadows(camera, light, module);
        else if (shadows is not null)
            DrawStillShadows(camera, light, module);
        view.Translation = Vector3.Zero;
        values.ViewProjection = view * ForOpenGl(projection);
        Matrix4x4.Invert(values.ViewProjection, out fromClip);
        values.SetLight(light, module.World.Clock.Now, place.Translation, shadows);
        // Without perspective its distance is no distance: nothing lies in haze.
        if (camera.orthographicSize > 0)
            values.Fog.X = 0;
        values.Mode = default;
        values.SparePaint(camera.sparesPaint);
        if (module.Options.HasLiveLight)
            values.SetLamps(module.Lamps, place.Translation, frustum);
        return true;
    }

    /// <param name="camera">The one that was prepared last.</param>
    /// <param name="options">The player's.</param>
    /// <param name="keepsCoverage">The picture's opacity says what is covered; else it says what glows.</param>
    /// <param name="isFresh">Nothing was drawn there before.</param>
    public void Draw(Camera camera, PictureOptions options, bool keepsCoverage, bool isFresh)
    {
        values.Mode.X = keepsCoverage ? 1 : 0;
        // What moves is only in live shadows.
        values.Mode.Z = shadows == liveShadows ? camera.overlooksShadowsWithin : 0;
        SendValues();
        // Several samples see what lies between the pixels' middles.
        seen.Sieve = options.Samples > 0 ? null : SieveFor(size, seen.Outlook);
        Gl.Enable(Gl.DepthTest);
        Gl.DepthFunc(Gl.LessEqual);
        Gl.DepthMask(1);
        Gl.Disable(Gl.Blend);
        var background = clear == ClearMode.Color ? camera.background : Color.Clear;
        Gl.ClearColor(background.R * background.A, background.G * background.A, background.B * background.A, keepsCoverage ? background.A : 0);
        if (clear == ClearMode.Color || isFresh)
            Gl.Clear(Gl.ColorBufferBit | Gl.DepthBufferBit);
        else if (clear != ClearMode.Nothing)
            Gl.Clear(Gl.DepthBufferBit);
        shadows?.BindTexture();
        var features = LightOf(options, hasLamps: values.Mode.Y > 0);
        if (shadows is null) features &= ~(ShaderFeatures.Shadows | ShaderFeatures.SoftShadows);
        quads.Upload();
        seen.TextureHalvings = (int)Detail.High - (int)options.TextureDetail;
        seen.Draw(features, keepsCoverage, clear == ClearMode.Sky ? drawSky : null);
    }

    /// <summary>
    /// Makes the programs of all materials that were loaded, those for leaves in the wind, and those for people and what they hold, also in a rim's
    /// light or under a finish. Made when the first of them appears in a fight, as an explosion does, they would halt the picture there. One for each
    /// step of the answer.
    /// </summary>
    public static IEnumerable<ShaderProgram> MakePrograms(PictureOptions options, Content content)
    {
        var light = LightOf(options, hasLamps: false);
        // More may be loaded between two steps.
        Material[] materials = [.. content.Loaded<Material>()];
        Shader?[] finishes = [null, .. content.Loaded<Finish>().Select(static finish => finish.shader).OfType<Shader>().Distinct()];
        foreach (var material in materials)
            foreach (var finish in material.Shader is null ? [null] : finishes)
                yield return material.ShaderOrLit.ProgramFor(material.Features | light, finish);
        yield return Shader.Lit.ProgramFor(light | ShaderFeatures.Wind);
        foreach (var worn in (ShaderFeatures[])[ShaderFeatures.None, ShaderFeatures.Textured, ShaderFeatures.Transparent])
        {
            yield return Shader.Lit.ProgramFor(light | worn | ShaderFeatures.Skinned);
            foreach (var bones in (ShaderFeatures[])[ShaderFeatures.None, ShaderFeatures.Skinned])
                foreach (var spared in (ShaderFeatures[])[ShaderFeatures.None, Renderer.SparedAtLowest])
                    foreach (var finish in finishes)
                        yield return Shader.Lit.ProgramFor((light & ~spared) | worn | bones | (finish is null ? ShaderFeatures.Rim : ShaderFeatures.None), finish);
        }
    }

    /// <summary>
    /// Software is spared the lamps' part of the programs where none shines. A graphics card loses nothing by it, but would stand still while every
    /// program is made once more when the first lamp comes into view, or the last one leaves it.
    /// </summary>
    private static ShaderFeatures LightOf(PictureOptions options, bool hasLamps) =>
        hasLamps || (options.HasLiveLight && RenderModule.HasGraphicsCard) ? options.Features | ShaderFeatures.Lamps : options.Features;

    /// <summary>The window's library counts depth from -1, the projections here from 0.</summary>
    private static Matrix4x4 ForOpenGl(Matrix4x4 projection)
    {
        projection.M13 = 2 * projection.M13 - projection.M14;
        projection.M23 = 2 * projection.M23 - projection.M24;
        projection.M33 = 2 * projection.M33 - projection.M34;
        projection.M43 = 2 * projection.M43 - projection.M44;
        return projection;
    }

    private static int SizeOfLive(PictureOptions options) => options.ShaderDetail >= Detail.Medium ? ShadowSize : SmallShadowSize;

    private void DrawLiveShadows(Camera camera, SceneLight light, RenderModule module)
    {
        var matrix = liveShadows.Fit(camera, light, SizeOfLive(module.Options));
        // Cameras that stand in one place, such as that of the hands, share the first one's shadows.
        if (matrix == lastShadow)
            return;
        lastShadow = matrix;
        Draw(liveShadows, matrix, camera, module, null);
    }

    /// <summary>Drawn once for a place: then it costs no more than looking it up.</summary>
    private void DrawStillShadows(Camera camera, SceneLight light, RenderModule module)
    {
        var matrix = stillShadows.Fit(light.Transform.Position, light.stillShadowReach, light.ToSun, StillShadowSize);
        if (lastStill == (light, matrix))
            return;
        lastStill = (light, matrix);
        Draw(stillShadows, matrix, camera, module, light);
    }

    /// <param name="map">Drawn into.</param>
    /// <param name="matrix">What the map was fitted to.</param>
    /// <param name="camera">Live shadows are thrown by what it sees.</param>
    /// <param name="module">Knows all there is to see.</param>
    /// <param name="stillAround">If given, only what stands still in this light's scene throws shadows, whoever sees it.</param>
    private void Draw(ShadowMap map, in Matrix4x4 matrix, Camera camera, RenderModule module, SceneLight? stillAround)
    {
        var frustum = new Frustum(matrix);
        lit.Begin(frustum, camera.Transform.WorldMatrix, isForShadows: true);
        // What is drawn only once may be exact.
        lit.Tolerance = (0, stillAround is null ? map.TexelSize * 1.5f : 0);
        foreach (var renderer in module.Renderers)
            if (renderer is { castsShadow: true, IsDestroyed: false } && frustum.Sees(renderer.Reach)
                && (stillAround is null ? (camera.layerMask & (1 << renderer.Owner.Layer)) != 0 : IsStill(renderer, stillAround)))
                renderer.Collect(lit);
        (values.ViewProjection, values.Eye) = (ForOpenGl(matrix), new Vector4(0, 0, 0, values.Eye.W));
        SendValues();
        map.Bind();
        Gl.Enable(Gl.DepthTest);
        Gl.DepthFunc(Gl.LessEqual);
        Gl.Enable(Gl.PolygonOffsetFill);
        Gl.PolygonOffset(1.5f, 3);
        lit.Sieve = SieveFor(new Vector2(map.Size), null);
        lit.Draw(ShaderFeatures.DepthOnly);
        Gl.Disable(Gl.PolygonOffsetFill);
    }

    private static bool IsStill(Renderer renderer, SceneLight light) =>
        renderer is ModelRenderer && renderer.Owner.Scene == light.Owner.Scene
        && renderer.Owner.GetInParents<Animator>() is null && renderer.Owner.GetInParents<ClipPlayer>() is null;

    private TriangleSieve? SieveFor(Vector2 size, Outlook? outlook)
    {
        if (RenderModule.HasGraphicsCard)
            return null;
        sieve.Begin(values, size, outlook);
        return sieve;
    }

    private void SendValues()
    {
        if (frameBuffer == 0)
            frameBuffer = Gl.MakeBuffer(Gl.UniformBuffer);
        Gl.BindBuffer(Gl.UniformBuffer, frameBuffer);
        fixed (FrameValues* start = &values)
            Gl.BufferData(Gl.UniformBuffer, sizeof(FrameValues), start, Gl.StreamDraw);
        Gl.BindBufferRange(Gl.UniformBuffer, ShaderProgram.FrameBlock, frameBuffer, 0, sizeof(FrameValues));
    }

    private void DrawSky()
    {
        sky ??= Shader.Build("sky.vert", "sky.frag");
        sky.Use();
        fixed (Matrix4x4* start = &fromClip)
            Gl.UniformMatrix4fv(sky.Place("fromClip"), 1, 0, (float*)start);
        Gl.Disable(Gl.Blend);
        Gl.Disable(Gl.CullFaceTest);
        Gl.DepthMask(0);
        ScreenPass.DrawTriangle();
        Gl.DepthMask(1);
    }
}
