using Sixfold.Engine;

namespace Sixfold.Game.Core;

/// <summary>Waits until every group has the status.</summary>
public sealed class VerifySubsystemStatus(SubsystemStatus status, IEnumerable<ISubsystem> subsystems) : Wait
{
    public override bool KeepWaiting => subsystems.Any(s => s.GetStatus() != status);
}
