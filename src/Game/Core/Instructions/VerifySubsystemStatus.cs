using Sixfold.Engine;

namespace Sixfold.Game.Core;

/// <summary>Waits until every group has the status.</summary>
public sealed class VerifySubsystemStatus(SubsystemStatus status, IEnumerable<ISubsystem> subsystems) : Wait
{
    private readonly SubsystemStatus _status = status;
    private readonly IEnumerable<ISubsystem> _subsystems = subsystems;

    public override bool KeepWaiting => _subsystems.Any(s => s.GetStatus() != _status);
}
