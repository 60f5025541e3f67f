using Sixfold.Game.Ui;

namespace Sixfold.Game.Hud;

/// <summary>Leads through the training.</summary>
public sealed class BattleTutorialDialog : BaseViewController;
