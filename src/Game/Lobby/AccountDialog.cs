using Sixfold.Game.Ui;

namespace Sixfold.Game.Lobby;

/// <summary>The choice between two profiles.</summary>
public sealed class AccountDialog : BaseViewController;
