using Sixfold.Engine;

namespace Sixfold.Game.Combat;

/// <summary>Bounds for what a player may do with a control's look.</summary>
public sealed class VirtualControlElementSettings
{
    public float min_scale = 0.6f;
    public float max_scale = 1.8f;
    public float min_alpha = 0.15f;
    public float max_alpha = 1;
    public RectTransform? position_bounds_container;
}
