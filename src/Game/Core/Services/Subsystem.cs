using System.Collections;
using Sixfold.Engine;

namespace Sixfold.Game.Core;

/// <summary>Starts its services together and reports a status once all of them have reached theirs.</summary>
public abstract class Subsystem : Component, ISubsystem
{
    protected List<IService> Services = [];
    protected INotificationDispatcher? _notificationDispatcher;
    protected SubsystemStatus _status;

    public bool IsPaused { get; set; }

    public virtual void Control() => SetStatus(SubsystemStatus.Controlling);

    public virtual IEnumerable<IService> GetAllServices() => Services;

    public SubsystemStatus GetStatus() => _status;

    public virtual void Initialize(INotificationDispatcher notificationsDispatcher)
    {
        _notificationDispatcher = notificationsDispatcher;
        foreach (var service in Services.ToArray())
            service.Initialize(notificationsDispatcher);
        StartRoutine(WaitForServicesStatus(ServiceStatus.Ready, SubsystemStatus.Ready));
    }

    public virtual void Pause(bool paused)
    {
        IsPaused = paused;
        foreach (var service in Services)
            service.Pause(paused);
    }

    public virtual void Run()
    {
        foreach (var service in Services)
            service.Run();
        StartRoutine(WaitForServicesStatus(ServiceStatus.Running, SubsystemStatus.Running));
    }

    public virtual void StartSubsystem() => SetStatus(SubsystemStatus.Started);

    protected override void OnFirstFrame()
    {
        SetStatus(SubsystemStatus.NotReady);
        AdditionalStart();
    }

    protected virtual void AdditionalStart() { }

    protected virtual void SetStatus(SubsystemStatus status) => _status = status;

    protected void Dispatch(NotificationType notificationType, NotificationParams? notificationParams = null) =>
        _notificationDispatcher?.Dispatch(notificationType, notificationParams);

    protected IEnumerator WaitForServicesStatus(ServiceStatus status, SubsystemStatus subsystemStatusToSet)
    {
        yield return new VerifyServiceStatus(status, Services);
        SetStatus(subsystemStatusToSet);
    }
}
