namespace Sixfold.Engine;

/// <summary>
/// Components in the order they were enabled. Members may come and go while it is walked: those that leave are passed
/// over at once, those that come wait for the next walk.
/// </summary>
internal sealed class HookList(HookList.SlotOf slotOf, Action<Component> call, string hook)
{
    public delegate ref int SlotOf(Component component);

    private readonly List<Component?> members = [];
    private bool hasGaps;

    public void Add(Component component)
    {
        ref var slot = ref slotOf(component);
        if (slot != 0)
            return;
        members.Add(component);
        slot = members.Count;
    }

    public void Remove(Component component)
    {
        ref var slot = ref slotOf(component);
        if (slot == 0)
            return;
        members[slot - 1] = null;
        slot = 0;
        hasGaps = true;
    }

    public void Walk()
    {
        var count = members.Count;
        for (var i = 0; i < count; i++)
        {
            var component = members[i];
            if (component is null || (component.State & LifeState.Started) == 0)
                continue;
            try
            {
                call(component);
            }
            catch (Exception error)
            {
                Log.Exception(error, component, hook);
            }
        }
        if (hasGaps)
            CloseGaps();
    }

    private void CloseGaps()
    {
        var kept = 0;
        for (var i = 0; i < members.Count; i++)
        {
            if (members[i] is not { } component)
                continue;
            members[kept++] = component;
            slotOf(component) = kept;
        }
        members.RemoveRange(kept, members.Count - kept);
        hasGaps = false;
    }
}
