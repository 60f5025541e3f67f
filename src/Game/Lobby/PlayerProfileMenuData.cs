using Sixfold.Engine;

namespace Sixfold.Game.Lobby;

/// <summary>A tab of the player's side panel.</summary>
public sealed class PlayerProfileMenuData
{
    /// <summary>Its button.</summary>
    public MenuPanelItem? Item;

    /// <summary>What is shown while it is chosen.</summary>
    public SceneObject? TabView;

    public PlayerProfileMenuTab ArsenalMenuTab;
}
