using Sixfold.Game.Ui;

namespace Sixfold.Game.Lobby;

/// <summary>The menu of the lobby.</summary>
public sealed class MainMenuWidget : BaseViewController;
