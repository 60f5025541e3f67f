using Sixfold.Game.Ui;

namespace Sixfold.Game.Economy;

/// <summary>Pays for an item that the player has already.</summary>
public sealed class SellExistItemDialog : BaseViewController;
