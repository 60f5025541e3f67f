using System.Collections;

namespace Sixfold.Game.Core;

/// <summary>
/// A <see cref="DIBehaviour"/> that also hears what happens in the rooms, from its creation to its destruction, enabled or not.
/// </summary>
public abstract class DIPhotonBehaviour : RoomCallbackBehaviour
{
    protected bool started;
    private protected SubscriptionRegistry? subscriptions;
    private readonly EventListener ears = new();

    /// <summary>The view through which this component's remote calls go: the nearest, on this object or above; null when there is none.</summary>
    public PhotonView? View => Owner.GetInParents<PhotonView>();

    /// <summary>This client moves the object and decides for it. True for one that no room knows.</summary>
    public bool IsControlledHere => View?.RoomView is null or { IsMine: true };

    /// <inheritdoc cref="DIBehaviour.OnCreate"/>
    protected override void OnCreate()
    {
        App.Inject(this);
        OnAppInitialized();
        started = true;
        ListenToRooms();
    }

    protected override void OnEnable() { }

    protected override void OnDisable() { }

    /// <inheritdoc cref="DIBehaviour.OnAppInitialized"/>
    protected virtual void OnAppInitialized() { }

    protected override void OnDestroy()
    {
        EndSubscriptions();
        StopListeningToRooms();
    }

    public virtual IEnumerator WaitForStarted()
    {
        while (!started)
            yield return null;
    }

    protected void Dispatch(NotificationType notificationType, NotificationParams? notificationParams = null) =>
        App.Instance.Dispatch(notificationType, notificationParams);

    protected void Subscribe(NotificationType notificationType, NotificationHandler handler) =>
        (subscriptions ??= new SubscriptionRegistry()).Add(notificationType, handler);

    protected void Unsubscribe(NotificationType notificationType, NotificationHandler handler) =>
        subscriptions?.Remove(notificationType, handler);

    /// <summary>Hears a named event, as <see cref="NamedEvents.Register"/> does, for as long as this component's other subscriptions last.</summary>
    protected void Hear<THandler>(object teller, NamedEvent<THandler> told, THandler handler) where THandler : Delegate => ears.Hear(teller, told, handler);

    private protected void EndSubscriptions()
    {
        ears.Stop();
        subscriptions?.Clear();
        subscriptions = null;
    }
}
