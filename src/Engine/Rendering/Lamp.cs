namespace Sixfold.Engine;

/// <summary>A light that shines to all sides. The four nearest to a camera count, and only where live light is on.</summary>
public sealed class Lamp : Component
{
    public Color color = new(1, 0.8f, 0.55f);

    public float strength = 4;

    /// <summary>Metres.</summary>
    public float reach = 6;

    protected internal override void OnEnable() => World.Module<RenderModule>().Lamps.Add(this);

    protected internal override void OnDisable() => World.Module<RenderModule>().Lamps.Remove(this);
}
