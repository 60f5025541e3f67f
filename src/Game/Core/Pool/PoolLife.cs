using System.Collections;
using R3;
using Sixfold.Engine;

namespace Sixfold.Game.Core;

/// <summary>One pooled component's time in use: its start routine and its per-frame calls, which pause with the component.</summary>
internal sealed class PoolLife(Component component, Action onUpdate, Action onFixedUpdate, Action onLateUpdate)
{
    private CompositeDisposable? calls;
    private Routine? start;
    private bool? wasEnabled;

    public bool IsActive { get; set; }

    public Observable<float>? Update { get; private set; }

    public Observable<float>? FixedUpdate { get; private set; }

    public Observable<float>? LateUpdate { get; private set; }

    /// <summary>A component that was switched off in its last life begins the next as it began the first.</summary>
    public void Renew()
    {
        wasEnabled ??= component.Enabled;
        component.Enabled = wasEnabled.Value;
    }

    /// <summary>The app runs the routine, so that it goes on while the object is inactive.</summary>
    public void Start(Func<IEnumerator> steps)
    {
        if (component.Owner.IsActiveInHierarchy)
            start = App.Instance.StartRoutine(steps());
    }

    public void Prepare(Observable<float> update, Observable<float> fixedUpdate, Observable<float> lateUpdate)
    {
        (Update, FixedUpdate, LateUpdate) = (update, fixedUpdate, lateUpdate);
        Pause();
        // A component that its own set-up switched off waits until it is switched on.
        if (component.IsActiveAndEnabled)
            Resume();
    }

    public void Resume()
    {
        if (!IsActive || calls is { IsDisposed: false } || Update is null || FixedUpdate is null || LateUpdate is null)
            return;
        calls =
        [
            Update.Subscribe(onUpdate, static (_, call) => call()),
            FixedUpdate.Subscribe(onFixedUpdate, static (_, call) => call()),
            LateUpdate.Subscribe(onLateUpdate, static (_, call) => call()),
        ];
    }

    public void Pause() => calls?.Dispose();

    public void End()
    {
        start?.Stop();
        IsActive = false;
        Update = FixedUpdate = LateUpdate = null;
        Pause();
    }
}
