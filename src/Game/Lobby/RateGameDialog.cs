using Sixfold.Game.Ui;

namespace Sixfold.Game.Lobby;

/// <summary>Asks for an opinion.</summary>
public sealed class RateGameDialog : BaseViewController;
