using Sixfold.Game.Ui;

namespace Sixfold.Game.Economy;

/// <summary>The passes of the season. Each sells itself: <see cref="BattleSeasonOfferItem"/>.</summary>
public sealed class BattleSeasonOffersDialog : BaseViewController
{
    public void CloseDialog() => CloseItself();
}
