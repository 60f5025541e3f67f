using System.Collections;
using R3;
using Sixfold.Engine;

namespace Sixfold.Game.Core;

/// <summary>
/// A component that serves many lives in a pool, without injection. With <see cref="is_pool_execute"/> off it lives like any
/// other component and starts on its first frame.
/// </summary>
public abstract class PoolableBehaviour : Component, IPoolableBehaviour
{
    /// <summary>The pool drives this component's life. Set in the template, never by code.</summary>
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
        if (!is_pool_execute)
            is_object_active = true;
    }

    protected override void OnFirstFrame()
    {
        if (!is_pool_execute)
            PoolStart();
    }

    /// <summary>Per-frame hooks pause with the object and go on with it.</summary>
    protected override void OnEnable()
    {
        if (is_pool_execute && is_object_active && update_stream is null or { IsDisposed: true })
            SubscribeHooks();
    }

    protected override void OnDisable()
    {
        if (is_pool_execute)
            update_stream?.Dispose();
    }

    public virtual void PoolAwake() => is_object_active = true;

    /// <summary>Starts <see cref="InitRoutine"/>, which goes on while the object is inactive.</summary>
    public virtual void PoolStart()
    {
        if (Owner.IsActiveInHierarchy)
            start_routine = App.Instance.StartRoutine(InitRoutine());
    }

    /// <summary>What takes more than a frame at the start of a life.</summary>
    protected virtual IEnumerator InitRoutine()
    {
        yield break;
    }

    public void PoolObservablesPrepare(Observable<float> update, Observable<float> fixed_update, Observable<float> late_update)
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
        update_stream?.Dispose();
    }

    /// <summary>A class with state to reset calls <c>mapper.CreateMap(this)</c>.</summary>
    public virtual void CreateFieldsMap() { }

    /// <summary>A class with state to reset calls <c>mapper.ResetFieldsToDefault(this)</c>.</summary>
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
