using Sixfold.Game.Ui;

namespace Sixfold.Game.Lobby;

/// <summary>The choice of a map.</summary>
public sealed class ChooseLevelDialog : BaseViewController;
