using Sixfold.Game.Ui;

namespace Sixfold.Game.Lobby;

/// <summary>A player's figures.</summary>
public sealed class StatsScreen : BaseViewController;
