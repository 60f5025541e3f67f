using Sixfold.Game.Ui;

namespace Sixfold.Game.Economy;

/// <summary>All offers of the day.</summary>
public sealed class OffersScreen : BaseViewController;
