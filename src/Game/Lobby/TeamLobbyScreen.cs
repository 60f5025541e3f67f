using Sixfold.Game.Ui;

namespace Sixfold.Game.Lobby;

/// <summary>The party before a match.</summary>
public sealed class TeamLobbyScreen : BaseViewController;
