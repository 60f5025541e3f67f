using System.Collections;
using System.Diagnostics.CodeAnalysis;

namespace Sixfold.Engine;

/// <summary>
/// A part of a scene object that does something. Override the hooks that are needed; the others cost nothing.
/// Order in the life of a component: <see cref="OnCreate"/>, <see cref="OnEnable"/>, <see cref="OnFirstFrame"/>, then the
/// frame hooks, <see cref="OnDisable"/>, <see cref="OnDestroy"/>. A component whose object was never active has had none.
/// </summary>
public abstract class Component : EngineObject
{
    private SceneObject? owner;
    private bool enabled = true;

    /// <summary>The object this is part of. Set before any hook runs; readable after destruction.</summary>
    public SceneObject Owner
    {
        get => owner ?? throw new InvalidOperationException($"{GetType().Name} is part of no object. Add it with SceneObject.Add.");
        internal set => owner = value;
    }

    public Transform Transform => Owner.Transform;

    public World World => Owner.World;

    /// <summary>The component's own switch, apart from its object's activity.</summary>
    [Authored]
    public bool Enabled
    {
        get => enabled;
        set
        {
            if (enabled == value)
                return;
            enabled = value;
            owner?.World.Lifecycle.OnEnabledChanged(this);
        }
    }

    /// <summary>True while switched on on an object that is active with all above it.</summary>
    public bool IsActiveAndEnabled => !IsDestroyed && enabled && Owner.IsActiveInHierarchy;

    internal LifeState State { get; set; }

    internal List<Routine>? Routines { get; set; }

    internal HookSlots Slots;

    /// <summary>Once, inside the call that makes or first activates the object.</summary>
    protected internal virtual void OnCreate() { }

    /// <summary>Each time the component becomes active, after the creation of all that was made with it.</summary>
    protected internal virtual void OnEnable() { }

    /// <summary>Once, before the first frame or fixed-step hook.</summary>
    protected internal virtual void OnFirstFrame() { }

    protected internal virtual void OnFrame() { }

    /// <summary>After all frame hooks, routines, tweens and animation.</summary>
    protected internal virtual void OnLateFrame() { }

    /// <summary>Every <see cref="Clock.FixedDelta"/> seconds of game time, before physics.</summary>
    protected internal virtual void OnFixedFrame() { }

    protected internal virtual void OnDisable() { }

    /// <summary>At the end of the frame in which the component or its object was destroyed.</summary>
    protected internal virtual void OnDestroy() { }

    /// <summary>The game rests (true) or goes on, as its window was minimised or restored.</summary>
    protected internal virtual void OnAppPause(bool isPaused) { }

    protected internal virtual void OnAppFocus(bool hasFocus) { }

    /// <summary>The program ends. Comes before all destruction hooks.</summary>
    protected internal virtual void OnAppQuit() { }

    public T? Get<T>() where T : class => Owner.Get<T>();

    public bool TryGet<T>([NotNullWhen(true)] out T? component) where T : class => Owner.TryGet(out component);

    /// <summary>
    /// Starts a routine that ends with this component, or when its object is deactivated. Its first step runs inside
    /// the call. An iterator that was stopped goes on where it was.
    /// </summary>
    public Routine StartRoutine(IEnumerator steps) => World.Routines.Start(steps, this);

    /// <summary>Starts the routine that the method of this name returns; <see cref="StopRoutines(string)"/> ends all of that name.</summary>
    public Routine StartRoutine(string method) => World.Routines.Start(RoutineRunner.Call(this, method), this, method);

    /// <summary>Stops every running routine of this component that was started by, or comes from, the method of this name.</summary>
    public void StopRoutines(string method) => World.Routines.Stop(this, method);

    public void StopAllRoutines() => World.Routines.StopAll(this);

    /// <summary>
    /// Calls after so many seconds of game time, at the earliest in the next frame, then every <paramref name="interval"/>
    /// seconds if that is above 0. Goes on while the object is inactive; ends with the component.
    /// </summary>
    public void CallLater(Action action, float seconds, float interval = 0) => World.Calls.Add(this, action, seconds, interval);

    /// <summary>Drops all pending calls of this method.</summary>
    public void CancelCalls(Action action) => World.Calls.Remove(this, action);

    public override string ToString() => owner is null ? GetType().Name : $"{GetType().Name} on {owner.Name}";
}
