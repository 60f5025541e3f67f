/*
 * One particle's state, in world space unless its ParticleSystem has followsObject set.
 */
using System.Numerics;

namespace Sixfold.Engine;

internal struct Particle
{
    public Vector3 Position, Velocity;
    public float Age, Life, Size, Angle, Spin;

    /// <summary>Not drawn yet.</summary>
    public bool IsNew;
}
