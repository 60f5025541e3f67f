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
    private readonly PoolLife life;

    protected PoolableBehaviour() => life = new PoolLife(this, PoolUpdate, PoolFixedUpdate, PoolLateUpdate);

    public bool IsSceneObjectActive => Owner.IsActive;

    public bool IsObjectActive => life.IsActive;

    /// <summary>Seconds of each frame while in use; null before the per-frame calls begin.</summary>
    protected Observable<float>? update_observable => life.Update;

    protected override void OnCreate()
    {
        if (!is_pool_execute)
            life.IsActive = true;
    }

    protected override void OnFirstFrame()
    {
        if (!is_pool_execute)
            PoolStart();
    }

    /// <summary>Overrides call this, or the per-frame hooks don't go on.</summary>
    protected override void OnEnable() => life.Resume();

    protected override void OnDisable() => life.Pause();

    protected override void OnDestroy() => life.End();

    public virtual void PoolAwake()
    {
        life.Renew();
        life.IsActive = true;
    }

    public virtual void PoolStart() => life.Start(InitRoutine);

    /// <summary>What takes more than a frame at the start of a life. It goes on while the object is inactive.</summary>
    protected virtual IEnumerator InitRoutine()
    {
        yield break;
    }

    public void PoolObservablesPrepare(Observable<float> update, Observable<float> fixed_update, Observable<float> late_update) =>
        life.Prepare(update, fixed_update, late_update);

    protected virtual void PoolUpdate() { }

    protected virtual void PoolFixedUpdate() { }

    protected virtual void PoolLateUpdate() { }

    public virtual void PoolPrepareDispose() { }

    public virtual void PoolDispose() => life.End();

    /// <summary>A class with state to reset calls <c>mapper.CreateMap(this)</c>.</summary>
    public virtual void CreateFieldsMap() { }

    /// <summary>A class with state to reset calls <c>mapper.ResetFieldsToDefault(this)</c>.</summary>
    public virtual void ResetFieldsMap() { }

    public void RemoveStream() => life.Pause();
}
