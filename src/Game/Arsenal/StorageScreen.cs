using Sixfold.Game.Ui;

namespace Sixfold.Game.Arsenal;

/// <summary>The player's cases and keys.</summary>
public sealed class StorageScreen : BaseViewController;
