using Sixfold.Game.Ui;

namespace Sixfold.Game.Economy;

/// <summary>Buys several of an item.</summary>
public sealed class BuyItemsPanel : BaseViewController;
