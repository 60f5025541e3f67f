using Sixfold.Engine;

namespace Sixfold.Game.Core;

/// <summary>Waits until every service has the status.</summary>
public sealed class VerifyServiceStatus(ServiceStatus status, IEnumerable<IService> services) : Wait
{
    private readonly IEnumerable<IService> _services = services;
    private readonly ServiceStatus _status = status;

    public override bool KeepWaiting => _services.Any(s => s.GetStatus() != _status);
}
