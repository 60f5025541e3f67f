namespace Sixfold.Game.Core;

public enum SubsystemStatus
{
    Offline = 0,
    NotReady = 1,
    Ready = 2,
    Started = 3,
    Running = 4,
    Controlling = 5,
}

/// <summary>A group of services that start together.</summary>
public interface ISubsystem
{
    bool IsPaused { get; set; }

    void Control();

    IEnumerable<IService> GetAllServices();

    SubsystemStatus GetStatus();

    void Initialize(INotificationDispatcher notificationsDispatcher);

    void Pause(bool paused);

    void Run();

    void StartSubsystem();
}
