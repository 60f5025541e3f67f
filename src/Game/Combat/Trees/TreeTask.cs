using Sixfold.Engine;

namespace Sixfold.Game.Combat;

/// <summary>
/// One step of a behaviour: a condition, an action, or a node that runs other tasks. Each character has its own, made from the
/// tree's file, whose attributes are the public fields here. They serve all its lives.
/// </summary>
public abstract class TreeTask
{
    private BehaviorTree? tree;

    /// <summary>Between <see cref="OnStart"/> and <see cref="OnEnd"/>.</summary>
    public bool IsRunning { get; private set; }

    protected BehaviorTree Tree => tree ?? throw new InvalidOperationException($"{GetType().Name} is part of no tree.");

    /// <summary>The character that runs the tree.</summary>
    protected SceneObject Owner => Tree.Owner;

    protected Transform Transform => Tree.Transform;

    /// <summary>Seconds since the last step.</summary>
    protected float Delta => Tree.Delta;

    /// <summary>Once, when the character's tree was made.</summary>
    protected internal virtual void OnAwake() { }

    /// <summary>Before the first step of each run.</summary>
    protected virtual void OnStart() { }

    protected abstract TreeStatus OnUpdate();

    /// <summary>The run is over, by its own answer or because the tree stopped.</summary>
    protected virtual void OnEnd() { }

    /// <summary>The whole tree has ended or was stopped.</summary>
    protected internal virtual void OnTreeComplete() { }

    /// <summary>The character goes back to the pool; parameters have the values of the file again.</summary>
    protected internal virtual void OnReset() { }

    internal void Join(BehaviorTree tree) => this.tree = tree;

    internal TreeStatus Step()
    {
        if (!IsRunning)
        {
            IsRunning = true;
            OnStart();
        }
        var status = OnUpdate();
        if (status != TreeStatus.Running)
            Stop();
        return status;
    }

    internal void Stop()
    {
        if (!IsRunning)
            return;
        IsRunning = false;
        OnEnd();
    }
}
