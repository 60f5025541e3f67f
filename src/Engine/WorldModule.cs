namespace Sixfold.Engine;

/// <summary>
/// One department of the engine: input, physics, drawing. Made by <see cref="World.Module{T}"/> when first needed and
/// called at its places in every frame, lower <see cref="Order"/> first.
/// </summary>
public abstract class WorldModule
{
    public World World { get; internal set; } = null!;

    public virtual int Order => 0;

    /// <summary>The world has to go on while nobody can see it, because others rely on it.</summary>
    protected internal virtual bool KeepsAwake => false;

    protected internal virtual void OnAdded() { }

    /// <summary>The player went to another window.</summary>
    protected internal virtual void OnFocusLost() { }

    /// <summary>Start of the frame: take in input and messages.</summary>
    protected internal virtual void OnReceive() { }

    /// <summary>After the components' fixed hooks.</summary>
    protected internal virtual void OnFixedStep() { }

    /// <summary>After updates and routines: tweens and animation.</summary>
    protected internal virtual void OnAnimate() { }

    /// <summary>After late updates: settle sizes and places.</summary>
    protected internal virtual void OnLayout() { }

    /// <summary>Never called headless.</summary>
    protected internal virtual void OnDraw() { }

    /// <summary>The world ends; all objects are gone.</summary>
    protected internal virtual void OnShutdown() { }
}
