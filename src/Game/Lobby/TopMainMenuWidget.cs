using Sixfold.Game.Ui;

namespace Sixfold.Game.Lobby;

/// <summary>The player's currencies.</summary>
public sealed class TopMainMenuWidget : BaseViewController;
