using Sixfold.Game.Ui;

namespace Sixfold.Game.Lobby;

/// <summary>The first thing a player sees between matches.</summary>
public sealed class LobbyScreen : BaseViewController;
