using System.Collections;
using Sixfold.Engine;

namespace Sixfold.Game.Core;

/// <summary>
/// The base of most components: its <see cref="InjectAttribute"/> members are filled at creation, then
/// <see cref="OnAppInitialized"/> runs. Its subscriptions end with it.
/// </summary>
public abstract class DIBehaviour : Component
{
    private bool _started;
    private SubscriptionRegistry? _subscriptions;

    /// <summary>True once created, injected and set up.</summary>
    public bool Started => _started;

    /// <summary>Overrides call this first, or they get neither services nor <see cref="OnAppInitialized"/>.</summary>
    protected override void OnCreate()
    {
        App.Inject(this);
        OnAppInitialized();
        _started = true;
    }

    /// <summary>Set-up and subscriptions. All services are there.</summary>
    protected virtual void OnAppInitialized() { }

    protected override void OnDestroy()
    {
        _subscriptions?.Clear();
        _subscriptions = null;
    }

    public virtual IEnumerator WaitForStarted()
    {
        while (!_started)
            yield return null;
    }

    protected void Dispatch(NotificationType notificationType, NotificationParams? notificationParams = null) =>
        App.Instance.Dispatch(notificationType, notificationParams);

    protected void Subscribe(NotificationType notificationType, NotificationHandler handler) =>
        (_subscriptions ??= new SubscriptionRegistry()).Add(notificationType, handler);

    protected void Unsubscribe(NotificationType notificationType, NotificationHandler handler) =>
        _subscriptions?.Remove(notificationType, handler);
}
