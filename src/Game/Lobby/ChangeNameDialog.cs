using Sixfold.Game.Ui;

namespace Sixfold.Game.Lobby;

/// <summary>The choice of a name.</summary>
public sealed class ChangeNameDialog : BaseViewController;
