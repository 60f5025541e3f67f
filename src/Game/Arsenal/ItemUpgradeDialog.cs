using Sixfold.Game.Ui;

namespace Sixfold.Game.Arsenal;

/// <summary>Raises an item's level.</summary>
public sealed class ItemUpgradeDialog : BaseViewController;
