using System.Numerics;

namespace Sixfold.Rehearsal;

/// <summary>One death.</summary>
/// <param name="Gun">What the killer held; null for a death by nobody's hand.</param>
/// <param name="OwnGun">What the dead one held.</param>
/// <param name="Distance">Metres between both.</param>
/// <param name="Life">Seconds since he came.</param>
public readonly record struct Fall(Vector3 Place, string? Gun, string? OwnGun, float Distance, float Life);
