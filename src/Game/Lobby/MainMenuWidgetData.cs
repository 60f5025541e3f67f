using Sixfold.Game.Core;

namespace Sixfold.Game.Lobby;

/// <summary>A section of the main menu.</summary>
public sealed class MainMenuWidgetData
{
    public MenuPanelItem? Item;

    /// <summary>The screen that it opens.</summary>
    public ViewName ViewName;

    public MainMenuTab MainMenuTab;

    /// <summary>The player's money is shown beside it.</summary>
    public bool ShowTopLobbyWidget;
}
