using Sixfold.Game.Ui;

namespace Sixfold.Game.Hud;

/// <summary>Celebrates a new rank.</summary>
public sealed class RankUpDialog : BaseViewController;
