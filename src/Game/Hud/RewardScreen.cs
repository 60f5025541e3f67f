using Sixfold.Game.Ui;

namespace Sixfold.Game.Hud;

/// <summary>What a match brought.</summary>
public sealed class RewardScreen : BaseViewController;
