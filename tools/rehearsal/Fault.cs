using System.Numerics;

namespace Sixfold.Rehearsal;

/// <param name="Kind">What went wrong.</param>
/// <param name="Who">The fighter's name.</param>
/// <param name="Place">Where.</param>
/// <param name="Time">Seconds into the match.</param>
/// <param name="Task">What the fighter's tree was doing, and where it led.</param>
public sealed record Fault(FaultKind Kind, string Who, Vector3 Place, double Time, string Task);
