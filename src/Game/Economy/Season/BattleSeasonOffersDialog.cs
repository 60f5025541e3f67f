using Sixfold.Game.Ui;

namespace Sixfold.Game.Economy;

/// <summary>Sells the season's passes.</summary>
public sealed class BattleSeasonOffersDialog : BaseViewController;
