using System.Collections;
using R3;
using Sixfold.Engine;

namespace Sixfold.Game.Core;

/// <summary>
/// A <see cref="DIPhotonBehaviour"/> that serves many lives in a pool: it is injected, set up and made to hear of the rooms at
/// every hand-out. With <see cref="is_pool_execute"/> off it lives like any other component: it starts on its first frame, and the
/// per-frame hooks are the component's own.
/// </summary>
public abstract class DIPhotonPoolableBehaviour : DIPhotonBehaviour, IPoolableBehaviour
{
    /// <inheritdoc cref="PoolableBehaviour.is_pool_execute"/>
    public bool is_pool_execute;

    protected readonly PoolableObjectPropertyMapper mapper = new();
    private readonly PoolLife life;

    protected DIPhotonPoolableBehaviour() => life = new PoolLife(this, PoolUpdate, PoolFixedUpdate, PoolLateUpdate);

    public bool IsSceneObjectActive => Owner.IsActive;

    public bool IsObjectActive => life.IsActive;

    /// <inheritdoc cref="PoolableBehaviour.update_observable"/>
    protected Observable<float>? update_observable => life.Update;

    protected override void OnCreate()
    {
        if (is_pool_execute)
            return;
        base.OnCreate();
        life.IsActive = true;
    }

    protected override void OnFirstFrame()
    {
        if (!is_pool_execute)
            PoolStart();
    }

    protected override void OnFrame()
    {
        if (!is_pool_execute)
            PoolUpdate();
    }

    protected override void OnFixedFrame()
    {
        if (!is_pool_execute)
            PoolFixedUpdate();
    }

    protected override void OnLateFrame()
    {
        if (!is_pool_execute)
            PoolLateUpdate();
    }

    /// <inheritdoc cref="PoolableBehaviour.OnEnable"/>
    protected override void OnEnable() => life.Resume();

    protected override void OnDisable() => life.Pause();

    protected override void OnDestroy()
    {
        life.End();
        base.OnDestroy();
    }

    public virtual void PoolAwake()
    {
        life.Renew();
        App.Inject(this);
        OnAppInitialized();
        started = true;
        ListenToRooms();
        life.IsActive = true;
    }

    public virtual void PoolStart() => life.Start(InitRoutine);

    /// <inheritdoc cref="PoolableBehaviour.InitRoutine"/>
    protected virtual IEnumerator InitRoutine()
    {
        yield break;
    }

    public virtual void PoolObservablesPrepare(Observable<float> update, Observable<float> fixed_update, Observable<float> late_update) =>
        life.Prepare(update, fixed_update, late_update);

    protected virtual void PoolUpdate() { }

    protected virtual void PoolFixedUpdate() { }

    protected virtual void PoolLateUpdate() { }

    public virtual void PoolPrepareDispose() { }

    public virtual void PoolDispose()
    {
        life.End();
        EndSubscriptions();
        StopListeningToRooms();
        started = false;
        // Sounds on the object itself are made for one life; the next adds its own. Authored ones belong on a child.
        while (Get<AudioSource>() is { } sound)
            sound.Destroy();
    }

    /// <inheritdoc cref="PoolableBehaviour.CreateFieldsMap"/>
    public virtual void CreateFieldsMap() { }

    /// <inheritdoc cref="PoolableBehaviour.ResetFieldsMap"/>
    public virtual void ResetFieldsMap() { }

    public void RemoveStream() => life.Pause();
}
