using Sixfold.Game.Core;

namespace Sixfold.Game.Ui;

/// <summary>A panel that opens and closes. Begins closed.</summary>
public sealed class StateablePanel : DIBehaviour
{
    public StateInfo[] open_states = [];
    public StateInfo[] close_states = [];

    public void Open() => Apply(open_states);

    public void Close() => Apply(close_states);

    protected override void OnAppInitialized()
    {
        base.OnAppInitialized();
        Close();
    }

    private void Apply(StateInfo[] states)
    {
        UISoundType.DefaultButtonClick.Play();
        foreach (var state in states)
            state.Apply();
    }
}
