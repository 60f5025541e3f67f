using System.Numerics;

namespace Sixfold.Engine;

/// <summary>Something that cameras see.</summary>
public abstract class Renderer : Component
{
    /// <summary>What programs go without where light falls as plainly as it can.</summary>
    internal const ShaderFeatures SparedAtLowest = ShaderFeatures.SoftShadows | ShaderFeatures.Reflections | ShaderFeatures.Shine | ShaderFeatures.Lamps;

    /// <summary>Throws a shadow where the light does.</summary>
    public bool castsShadow = true;

    /// <summary>Nothing but its shadow is seen, as of the body that the camera looks out of.</summary>
    public bool isOnlyShadow;

    /// <summary>A light around the edges, a little of which lies over the whole; its opacity is the strength, which may exceed 1.</summary>
    public Color rim = Color.Clear;

    /// <summary>Changes the look of all its materials; null leaves them as they are.</summary>
    public Finish? finish;

    /// <summary>
    /// How finely light falls on it at most; the player's options may allow less. Materials with a shader of their own keep all.
    /// </summary>
    public Detail shading = Detail.High;

    /// <summary>
    /// The object is on show: the lamps that it mirrors stay with the viewer, and coloured light doesn't change its own colours.
    /// </summary>
    public bool isOnShow;

    /// <summary>Around all it draws, in the world.</summary>
    public abstract Bounds Bounds { get; }

    /// <summary>Place in the module's list; -1 while it is in none.</summary>
    internal int Index { get; set; } = -1;

    /// <summary>A quick box around all it may draw, to tell what is out of sight.</summary>
    internal virtual Bounds Reach => Bounds;

    internal Vector4 PackedRim => Material.Linear(rim);

    /// <summary>What its programs go without.</summary>
    internal ShaderFeatures Spared => shading switch
    {
        Detail.High => ShaderFeatures.None,
        Detail.Medium => ShaderFeatures.SoftShadows | ShaderFeatures.Reflections,
        Detail.Low => ShaderFeatures.SoftShadows | ShaderFeatures.Reflections | ShaderFeatures.Shine,
        _ => SparedAtLowest,
    };

    /// <summary>Hands over what the list's camera sees of it.</summary>
    internal abstract void Collect(DrawList list);

    protected internal override void OnEnable() => World.Module<RenderModule>().Add(this);

    protected internal override void OnDisable() => World.Module<RenderModule>().Remove(this);
}
