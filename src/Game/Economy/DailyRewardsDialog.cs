using Sixfold.Game.Ui;

namespace Sixfold.Game.Economy;

/// <summary>A reward for each day.</summary>
public sealed class DailyRewardsDialog : BaseViewController;
