using System.Collections;
using R3;
using Sixfold.Engine;

namespace Sixfold.Game.Core;

/// <summary>
/// A <see cref="DIPhotonBehaviour"/> that serves many lives in a pool: it is injected, set up and made to hear of the rooms at
/// every hand-out. With <see cref="is_pool_execute"/> off it lives like any other component and starts on its first frame.
/// </summary>
public abstract class DIPhotonPoolableBehaviour : DIPhotonBehaviour, IPoolableBehaviour
{
    /// <inheritdoc cref="PoolableBehaviour.is_pool_execute"/>
    public bool is_pool_execute;

    protected readonly PoolableObjectPropertyMapper mapper = new();
    protected bool is_object_active;
    protected CompositeDisposable? update_stream;
    protected Observable<float>? update_observable;
    protected Observable<float>? fixed_update_observable;
    protected Observable<float>? late_update_observable;
    protected Routine? start_routine;

    public bool IsSceneObjectActive => Owner.IsActive;

    public bool IsObjectActive => is_object_active;

    protected override void OnCreate()
    {
        if (is_pool_execute)
            return;
        base.OnCreate();
        is_object_active = true;
    }

    protected override void OnFirstFrame()
    {
        if (!is_pool_execute)
            PoolStart();
    }

    /// <inheritdoc cref="PoolableBehaviour.OnEnable"/>
    protected override void OnEnable()
    {
        if (is_pool_execute && is_object_active && update_stream is null or { IsDisposed: true })
            SubscribeHooks();
    }

    protected override void OnDisable()
    {
        if (is_object_active)
            update_stream?.Dispose();
    }

    public virtual void PoolAwake()
    {
        App.Inject(this);
        OnAppInitialized();
        started = true;
        ListenToRooms();
        is_object_active = true;
    }

    /// <inheritdoc cref="PoolableBehaviour.PoolStart"/>
    public virtual void PoolStart()
    {
        if (Owner.IsActiveInHierarchy)
            start_routine = App.Instance.StartRoutine(InitRoutine());
    }

    /// <inheritdoc cref="PoolableBehaviour.InitRoutine"/>
    protected virtual IEnumerator InitRoutine()
    {
        yield break;
    }

    public virtual void PoolObservablesPrepare(Observable<float> update, Observable<float> fixed_update, Observable<float> late_update)
    {
        (update_observable, fixed_update_observable, late_update_observable) = (update, fixed_update, late_update);
        SubscribeHooks();
    }

    protected virtual void PoolUpdate() { }

    protected virtual void PoolFixedUpdate() { }

    protected virtual void PoolLateUpdate() { }

    public virtual void PoolPrepareDispose() { }

    public virtual void PoolDispose()
    {
        start_routine?.Stop();
        is_object_active = false;
        update_observable = fixed_update_observable = late_update_observable = null;
        EndSubscriptions();
        StopListeningToRooms();
        started = false;
        update_stream?.Dispose();
        // Sounds are made for one life; the next adds its own.
        while (Get<AudioSource>() is { } sound)
            sound.Destroy();
    }

    /// <inheritdoc cref="PoolableBehaviour.CreateFieldsMap"/>
    public virtual void CreateFieldsMap() { }

    /// <inheritdoc cref="PoolableBehaviour.ResetFieldsMap"/>
    public virtual void ResetFieldsMap() { }

    public void RemoveStream() => update_stream?.Dispose();

    // A component that its own set-up switched off waits for OnEnable.
    private void SubscribeHooks()
    {
        if (!IsActiveAndEnabled || update_observable is null || fixed_update_observable is null || late_update_observable is null)
            return;
        update_stream?.Dispose();
        update_stream = PoolStreams.Subscribe(
            (update_observable, PoolUpdate), (fixed_update_observable, PoolFixedUpdate), (late_update_observable, PoolLateUpdate));
    }
}
