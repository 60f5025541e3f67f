using Sixfold.Game.Ui;

namespace Sixfold.Game.Lobby;

/// <summary>The choice of a picture.</summary>
public sealed class AvatarsDialog : BaseViewController;
