using Sixfold.Engine;

namespace Sixfold.Game.Arsenal;

/// <summary>An area of the screen on which a finger turns the item on show.</summary>
public sealed class OrbitTouch : Component, IDrag
{
    /// <summary>The one that is there when none is named.</summary>
    public OrbitRotator? orbit;

    void IDrag.OnDrag(PointerEvent pointer) => (orbit ?? World.Find<OrbitRotator>())?.Drag(pointer.Delta);
}
