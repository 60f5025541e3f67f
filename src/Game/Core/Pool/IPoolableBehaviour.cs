using R3;

namespace Sixfold.Game.Core;

/// <summary>
/// What the pool tells each component of a pooled object. Each step goes through all components of the object before the next:
/// <see cref="CreateFieldsMap"/> when it is made; <see cref="PoolAwake"/>, <see cref="PoolStart"/> and
/// <see cref="PoolObservablesPrepare"/> when it is handed out; <see cref="PoolPrepareDispose"/>, <see cref="PoolDispose"/> and
/// <see cref="ResetFieldsMap"/> when it comes back.
/// </summary>
public interface IPoolableBehaviour
{
    /// <summary>The component's own object is active, whatever those above it are.</summary>
    bool IsSceneObjectActive { get; }

    /// <summary>In use, not waiting in the pool.</summary>
    bool IsObjectActive { get; }

    /// <summary>Gives the component its per-frame calls; the values are the seconds since the last.</summary>
    void PoolObservablesPrepare(Observable<float> update, Observable<float> fixed_update, Observable<float> late_update);

    void PoolAwake();

    void PoolStart();

    /// <summary>The last look at the state before it is reset.</summary>
    void PoolPrepareDispose();

    void PoolDispose();

    void CreateFieldsMap();

    void ResetFieldsMap();

    /// <summary>Ends the per-frame calls.</summary>
    void RemoveStream();
}
