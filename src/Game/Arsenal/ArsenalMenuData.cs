using Sixfold.Engine;
using Sixfold.Game.Lobby;

namespace Sixfold.Game.Arsenal;

/// <summary>A tab with its page.</summary>
public sealed class ArsenalMenuData
{
    public MenuPanelItem? Item;

    /// <summary>Shown while the tab is chosen.</summary>
    public SceneObject? TabView;

    public ArsenalMenuTab ArsenalMenuTab;
}
