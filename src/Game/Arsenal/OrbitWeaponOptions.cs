using Sixfold.Engine;

namespace Sixfold.Game.Arsenal;

/// <summary>On the template of an item that fills its place on show badly by its size alone.</summary>
public sealed class OrbitWeaponOptions : Component
{
    /// <summary>Factor on its size on show.</summary>
    public float CustomSizing = 1;

    /// <summary>Parts that don't count for its size, such as a long thin strap.</summary>
    public List<Renderer> IgnoreRenderers = [];
}
