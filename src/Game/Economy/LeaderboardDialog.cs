using Sixfold.Game.Ui;

namespace Sixfold.Game.Economy;

/// <summary>The best players.</summary>
public sealed class LeaderboardDialog : BaseViewController;
