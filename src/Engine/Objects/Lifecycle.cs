namespace Sixfold.Engine;

/// <summary>Brings components to life and to their end: runs their hooks in order and keeps the per-frame lists.</summary>
internal sealed class Lifecycle
{
    private readonly HookList frame = new(static c => ref c.Slots.Frame, static c => c.OnFrame(), nameof(Component.OnFrame));
    private readonly HookList late = new(static c => ref c.Slots.Late, static c => c.OnLateFrame(), nameof(Component.OnLateFrame));
    private readonly HookList fixedFrame = new(static c => ref c.Slots.Fixed, static c => c.OnFixedFrame(), nameof(Component.OnFixedFrame));
    private readonly List<Component> starting = [];
    private readonly List<Component> dying = [];
    private readonly List<(EngineObject Thing, double At)> sentenced = [];
    private readonly Stack<List<Component>> spareLists = new();

    /// <summary>How many components wait for their last hooks.</summary>
    public int DyingCount => dying.Count;

    /// <summary>Everything that became active below these roots: first all creation hooks, then all enable hooks.</summary>
    public void Activate(ReadOnlySpan<SceneObject> roots)
    {
        var components = spareLists.Count > 0 ? spareLists.Pop() : [];
        foreach (var root in roots)
            Collect(root, components);
        // Creation may add components; those bring themselves to life inside Add.
        foreach (var component in components)
            Create(component);
        foreach (var component in components)
            Enable(component);
        components.Clear();
        spareLists.Push(components);
    }

    public void Activate(SceneObject root) => Activate([root]);

    public void Activate(Component component)
    {
        if (component.Owner is not { IsActiveInHierarchy: true, IsTemplate: false })
            return;
        Create(component);
        Enable(component);
    }

    public void Deactivate(SceneObject root)
    {
        var components = spareLists.Count > 0 ? spareLists.Pop() : [];
        Collect(root, components, evenInactive: true);
        foreach (var component in components)
        {
            // The hook of one before it may have switched the object on again.
            if (component.Owner.IsActiveInHierarchy)
                continue;
            component.World.Routines.StopAll(component);
            Disable(component);
        }
        components.Clear();
        spareLists.Push(components);
    }

    public void OnEnabledChanged(Component component)
    {
        if (component.Enabled)
        {
            if (component.IsActiveAndEnabled && (component.State & LifeState.Created) != 0)
                Enable(component);
        }
        else
        {
            Disable(component);
        }
    }

    /// <summary>Marks everything below as gone at once; the hooks run at the end of the frame.</summary>
    public void Bury(SceneObject root)
    {
        root.IsDestroyed = true;
        foreach (var component in root.ComponentList)
            Bury(component);
        foreach (var child in root.Transform.ChildList)
            Bury(child.Owner);
    }

    public void Bury(Component component)
    {
        if (component.IsDestroyed)
            return;
        component.IsDestroyed = true;
        component.World.Routines.StopAll(component);
        if (component.State == LifeState.None)
            return;
        Unlist(component);
        dying.Add(component);
    }

    public void DestroyLater(EngineObject thing, double at) => sentenced.Add((thing, at));

    /// <summary>First-frame hooks of all that came since the last time.</summary>
    public void RunFirstFrames()
    {
        // A first-frame hook may create more; those have theirs in the next frame.
        var count = starting.Count;
        for (var i = 0; i < count; i++)
        {
            var component = starting[i];
            component.State &= ~LifeState.Listed;
            if (component.IsDestroyed || (component.State & LifeState.Enabled) == 0)
                continue;
            component.State |= LifeState.Started;
            Guard(component, static c => c.OnFirstFrame(), nameof(Component.OnFirstFrame));
        }
        starting.RemoveRange(0, count);
    }

    public void RunFrames() => frame.Walk();

    public void RunLateFrames() => late.Walk();

    public void RunFixedFrames() => fixedFrame.Walk();

    /// <summary>Destroys what was to be destroyed by now.</summary>
    public void DestroyDue(double now)
    {
        for (var i = sentenced.Count - 1; i >= 0; i--)
        {
            if (sentenced[i].At > now && !sentenced[i].Thing.IsDestroyed)
                continue;
            var thing = sentenced[i].Thing;
            sentenced.RemoveAt(i);
            thing.Destroy();
        }
    }

    /// <summary>
    /// Runs the last hooks of all that was destroyed since so many waited: first all that disable, then all that destroy.
    /// What those hooks destroy follows in the same way.
    /// </summary>
    public void RunLastHooks(int from = 0)
    {
        for (var done = from; done < dying.Count;)
        {
            var count = dying.Count;
            for (var i = done; i < count; i++)
                Disable(dying[i]);
            for (var i = done; i < count; i++)
                if ((dying[i].State & LifeState.Created) != 0)
                    Guard(dying[i], static c => c.OnDestroy(), nameof(Component.OnDestroy));
            done = count;
        }
        dying.RemoveRange(from, dying.Count - from);
    }

    private static void Collect(SceneObject root, List<Component> into, bool evenInactive = false)
    {
        if (!root.IsActive && !evenInactive)
            return;
        into.AddRange(root.ComponentList);
        foreach (var child in root.Transform.ChildList)
            if (child.Owner.IsActive)
                Collect(child.Owner, into);
    }

    private static void Create(Component component)
    {
        if (component.IsDestroyed || (component.State & LifeState.Created) != 0 || !component.Owner.IsActiveInHierarchy)
            return;
        component.State |= LifeState.Created;
        Guard(component, static c => c.OnCreate(), nameof(Component.OnCreate));
    }

    private void Enable(Component component)
    {
        if (!component.IsActiveAndEnabled || (component.State & (LifeState.Enabled | LifeState.Created)) != LifeState.Created)
            return;
        component.State |= LifeState.Enabled;
        var hooks = HookKindsOf.Type(component.GetType());
        if ((component.State & LifeState.Started) == 0)
        {
            if ((hooks & HookKinds.FirstFrame) == 0)
            {
                component.State |= LifeState.Started;
            }
            else if ((component.State & LifeState.Listed) == 0)
            {
                component.State |= LifeState.Listed;
                starting.Add(component);
            }
        }
        if ((hooks & HookKinds.Frame) != 0) frame.Add(component);
        if ((hooks & HookKinds.LateFrame) != 0) late.Add(component);
        if ((hooks & HookKinds.FixedFrame) != 0) fixedFrame.Add(component);
        Guard(component, static c => c.OnEnable(), nameof(Component.OnEnable));
    }

    private void Disable(Component component)
    {
        if ((component.State & LifeState.Enabled) == 0)
            return;
        component.State &= ~LifeState.Enabled;
        Unlist(component);
        Guard(component, static c => c.OnDisable(), nameof(Component.OnDisable));
    }

    private void Unlist(Component component)
    {
        frame.Remove(component);
        late.Remove(component);
        fixedFrame.Remove(component);
    }

    private static void Guard(Component component, Action<Component> hook, string name)
    {
        try
        {
            hook(component);
        }
        catch (Exception error)
        {
            Log.Exception(error, component, name);
        }
    }
}
