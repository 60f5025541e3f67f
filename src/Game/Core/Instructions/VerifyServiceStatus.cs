using Sixfold.Engine;

namespace Sixfold.Game.Core;

/// <summary>Waits until every service has the status.</summary>
public sealed class VerifyServiceStatus(ServiceStatus status, IEnumerable<IService> services) : Wait
{
    public override bool KeepWaiting => services.Any(s => s.GetStatus() != status);
}
