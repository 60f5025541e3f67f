namespace Sixfold.Game.Core;

public enum ServiceStatus
{
    Offline = 0,
    Ready = 1,
    Running = 2,
}

/// <summary>A facility that lives as long as the app. Each has an interface of its own, under which it is injected.</summary>
public interface IService
{
    bool IsPaused { get; set; }

    ServiceStatus GetStatus();

    void Initialize(INotificationDispatcher notificationDispatcher);

    void Pause(bool paused);

    void Run();
}
