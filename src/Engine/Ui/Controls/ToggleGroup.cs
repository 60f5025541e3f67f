namespace Sixfold.Engine;

/// <summary>Keeps at most one of its toggles on, hidden ones included.</summary>
public sealed class ToggleGroup : Component
{
    private readonly List<Toggle> toggles = [];

    /// <summary>Lets the last one be switched off.</summary>
    public bool allowsNone;

    public Toggle? Active
    {
        get
        {
            foreach (var toggle in toggles)
                if (toggle is { IsOn: true, IsDestroyed: false })
                    return toggle;
            return null;
        }
    }

    internal void Add(Toggle toggle)
    {
        if (toggles.Contains(toggle))
            return;
        // If another toggle was chosen before this one joined, that choice stays.
        var isLate = Active is not null;
        toggles.Add(toggle);
        if (toggle.IsOn && isLate)
            toggle.IsOn = false;
    }

    internal void Remove(Toggle toggle) => toggles.Remove(toggle);

    internal bool AllowsOff(Toggle toggle)
    {
        if (allowsNone || !toggle.IsActiveAndEnabled || !toggles.Contains(toggle))
            return true;
        foreach (var other in toggles)
            if (other != toggle && other is { IsOn: true, IsDestroyed: false })
                return true;
        return false;
    }

    internal void OnSwitchedOn(Toggle toggle, bool raises)
    {
        if (!toggles.Contains(toggle))
            toggles.Add(toggle);
        // A listener may take toggles away meanwhile.
        for (var i = toggles.Count - 1; i >= 0; i--)
        {
            if (i >= toggles.Count || toggles[i] == toggle || !toggles[i].IsOn)
                continue;
            if (raises)
                toggles[i].IsOn = false;
            else
                toggles[i].SetWithoutEvent(false);
        }
    }
}
