using Sixfold.Engine;
using Sixfold.Game.Data;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Lobby;

/// <summary>
/// Shows one of the player's options: as the toggle on its object, or by a <see cref="UIToggle"/> for every value, which is its index.
/// </summary>
public sealed class OptionRow : Component
{
    /// <summary>Null where the row holds a control of its own.</summary>
    public Option? option;

    /// <summary>The player chose, and the new value holds.</summary>
    public GameEvent OnChosen = new();

    private Toggle? Switch => Get<Toggle>();

    private IEnumerable<UIToggle> Values => Owner.GetAllInChildren<UIToggle>(evenInactive: true);

    public void Watch(Action<int> choose)
    {
        Switch?.OnChange.Add(isOn => choose(isOn ? 1 : 0));
        foreach (var value in Values)
            value.OnClick.Add(choose);
    }

    public void Mark(int chosen)
    {
        Switch?.SetWithoutEvent(chosen == 1);
        foreach (var value in Values)
            value.Get<Toggle>()?.SetWithoutEvent(value.Index == chosen);
    }
}
