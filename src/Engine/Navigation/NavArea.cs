namespace Sixfold.Engine;

/// <summary>Marks the ground that the colliders on this object and below offer to walkers.</summary>
public sealed class NavArea : Component
{
    /// <summary>Bit in the area masks of queries and agents, 0 to 7. Unmarked ground is area 0.</summary>
    public int area;

    /// <summary>Agents can't walk on it; it still stands in the way.</summary>
    public bool isBlocked;
}
