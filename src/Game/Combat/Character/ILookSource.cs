using System.Numerics;

namespace Sixfold.Game.Combat;

/// <summary>Where a character looks. For the local player that is the camera, for all others a <see cref="LocalLookSource"/>.</summary>
public interface ILookSource
{
    /// <summary>The eye.</summary>
    Vector3 LookPosition { get; }

    /// <summary>Degrees above the horizon.</summary>
    float Pitch { get; }

    /// <summary>From a place, such as a muzzle, to what the eye sees in the middle of its view. Length 1.</summary>
    Vector3 LookDirection(Vector3 from);
}
