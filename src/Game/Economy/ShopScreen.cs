using Sixfold.Game.Ui;

namespace Sixfold.Game.Economy;

/// <summary>The shop.</summary>
public sealed class ShopScreen : BaseViewController;
