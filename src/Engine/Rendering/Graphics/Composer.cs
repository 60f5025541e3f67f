namespace Sixfold.Engine;

/// <summary>Puts a finished picture where it belongs, with glow, blur and the other effects.</summary>
internal sealed unsafe class Composer
{
    private const int GlowTexture = ShaderProgram.FirstOwnTexture, BlurTexture = ShaderProgram.FirstOwnTexture + 1;

    /// <summary>Bit of the passes that smooth edges.</summary>
    private const int Smoothing = 8;

    private readonly BlurChain glowChain = new(isGlow: true);
    private readonly BlurChain blurChain = new(isGlow: false);
    private readonly ScreenPass[] passes = new ScreenPass[16];
    private readonly ScreenPass smoothing;

    public Composer()
    {
        // The first one is the plainest.
        for (var i = 0; i < passes.Length; i++)
            passes[i] = new ScreenPass("compose.frag", ((i & 1) != 0 ? "#define GLOW\n" : "") + ((i & 2) != 0 ? "#define COLORED\n" : "") + ((i & 4) != 0 ? "#define BLUR\n" : "")
                + ((i & Smoothing) != 0 ? "#define SMOOTH\n" : ""), passes[0]);
        smoothing = new ScreenPass("compose.frag", "#define SMOOTH\n#define EQUAL\n", passes[0]);
    }

    /// <summary>Smooths the edges of a picture without samples. Far cheaper here than on the screen, where each of its pixels covers many.</summary>
    /// <param name="from">The picture.</param>
    /// <param name="to">Equally large.</param>
    public void Smooth(DrawTarget from, DrawTarget to)
    {
        to.Bind();
        Gl.Disable(Gl.DepthTest);
        Gl.Disable(Gl.CullFaceTest);
        Gl.Disable(Gl.Blend);
        smoothing.Draw(from.Texture, [0, 0, 0, 0, 0]);
    }

    /// <param name="from">Its samples are brought together here.</param>
    /// <param name="isSmooth">Its edges need nothing more.</param>
    /// <param name="effects">The strongest effects among the cameras that drew.</param>
    /// <param name="isOpaque">Covers all that was there before.</param>
    /// <param name="bindDestination">Binds what is drawn into, and its part.</param>
    public void Compose(DrawTarget from, bool isSmooth, in PictureEffects effects, bool isOpaque, Action bindDestination)
    {
        from.Resolve();
        Gl.Disable(Gl.DepthTest);
        Gl.Disable(Gl.CullFaceTest);
        var kind = isSmooth ? 0 : Smoothing;
        uint glow = 0, blur = 0;
        if (effects.Glow > 0)
        {
            glow = glowChain.Run(from.Texture, from.Width, from.Height, effects.GlowSpread, hasCoverage: !isOpaque);
            kind |= 1;
        }
        if (effects.GreyScale != 0 || effects.Vignette > 0)
            kind |= 2;
        if (effects.Blur is { } source)
        {
            blur = blurChain.Run(from.Texture, from.Width, from.Height, 1, hasCoverage: false);
            Keep(source, blur, from.Width / 4, from.Height / 4);
            if (source.showsInView)
                kind |= 4;
        }

        bindDestination();
        if (isOpaque)
        {
            Gl.Disable(Gl.Blend);
        }
        else
        {
            Gl.Enable(Gl.Blend);
            Gl.BlendFunc(Gl.One, Gl.OneMinusSrcAlpha);
        }
        var program = passes[kind].Use();
        if ((kind & 1) != 0)
            SetTexture(program, "glowTexture", GlowTexture, glow);
        if ((kind & 4) != 0)
            SetTexture(program, "blurTexture", BlurTexture, blur);
        passes[kind].Draw(from.Texture, [effects.Glow, effects.GreyScale, effects.Vignette, effects.Blur?.strength ?? 0, isOpaque ? 1 : 0]);
    }

    /// <summary>The interface gets a picture of its own: the chain's is used again for the next camera.</summary>
    private void Keep(BackgroundBlur source, uint blur, int width, int height)
    {
        if (source.Picture is not RenderTexture picture || picture.Width != width || picture.Height != height)
        {
            (source.Picture as RenderTexture)?.Release();
            source.Picture = picture = new RenderTexture(Math.Max(1, width), Math.Max(1, height));
        }
        picture.Target.Bind();
        Gl.Disable(Gl.Blend);
        passes[0].Draw(blur, [0, 0, 0, 0, 1]);
    }

    private static void SetTexture(ShaderProgram program, string name, int unit, uint texture)
    {
        program.SetTexture(name, unit);
        Gl.ActiveTexture(Gl.Texture0 + (uint)unit);
        Gl.BindTexture(Gl.Texture2D, texture);
    }
}
