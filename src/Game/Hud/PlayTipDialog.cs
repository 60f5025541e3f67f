using Sixfold.Game.Ui;

namespace Sixfold.Game.Hud;

/// <summary>Points at the way into a match.</summary>
public sealed class PlayTipDialog : BaseViewController;
