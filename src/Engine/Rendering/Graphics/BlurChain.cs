namespace Sixfold.Engine;

/// <summary>Blurs a picture widely at little cost: it is halved several times and grown again.</summary>
internal sealed unsafe class BlurChain(bool isGlow)
{
    private const int Levels = 4;

    private readonly ScreenPass first = new("blur.frag", isGlow ? "#define GLOWING" : "");
    private readonly ScreenPass shrink = new("blur.frag", "");
    private readonly ScreenPass widen = new("blur.frag", "#define WIDEN");
    private readonly DrawTarget?[] levels = new DrawTarget?[Levels];

    /// <param name="source">Texture.</param>
    /// <param name="width">Pixels of the source.</param>
    /// <param name="height">Pixels of the source.</param>
    /// <param name="spread">0 to 1: how much the widest levels count.</param>
    /// <param name="hasCoverage">The source's opacity says what is covered, not what glows.</param>
    /// <returns>A texture of a quarter of the size.</returns>
    public uint Run(uint source, int width, int height, float spread, bool hasCoverage)
    {
        Gl.Disable(Gl.Blend);
        for (var i = 0; i < Levels; i++)
        {
            var (w, h) = (Math.Max(1, width >> (i + 2)), Math.Max(1, height >> (i + 2)));
            if (levels[i] is not { } level || level.Width != w || level.Height != h)
            {
                levels[i]?.Release();
                levels[i] = level = new DrawTarget(w, h, samples: 0, hasDepth: false);
            }
            level.Bind();
            (i == 0 ? first : shrink).Draw(i == 0 ? source : levels[i - 1]!.Texture, [0.5f / w, 0.5f / h, 1, hasCoverage ? 1 : 0]);
        }
        if (isGlow)
        {
            Gl.Enable(Gl.Blend);
            Gl.BlendFunc(Gl.One, Gl.One);
        }
        for (var i = Levels - 2; i >= 0; i--)
        {
            levels[i]!.Bind();
            var from = levels[i + 1]!;
            widen.Draw(from.Texture, [0.5f / from.Width, 0.5f / from.Height, isGlow ? 0.4f + spread * 0.6f : 1, 0]);
        }
        Gl.Disable(Gl.Blend);
        return levels[0]!.Texture;
    }
}
