using System.Numerics;

namespace Sixfold.Engine;

/// <summary>
/// Walks about with all that hangs on it: colliders below are there for rays and triggers, not to stand in the way. To others
/// it is an upright capsule that gives way.
/// </summary>
internal interface IWalker
{
    SceneObject Owner { get; }

    /// <summary>Where its feet are.</summary>
    Vector3 Position { get; }

    Vector3 Velocity { get; }

    float Radius { get; }

    float Height { get; }

    /// <summary>False when another component of the same object stands for it.</summary>
    bool IsSolid { get; }
}
