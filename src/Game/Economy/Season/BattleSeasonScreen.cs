using Sixfold.Game.Ui;

namespace Sixfold.Game.Economy;

/// <summary>The levels and rewards of the season.</summary>
public sealed class BattleSeasonScreen : BaseViewController;
