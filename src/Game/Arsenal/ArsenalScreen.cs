using Sixfold.Game.Ui;

namespace Sixfold.Game.Arsenal;

/// <summary>Everything the player can carry and wear.</summary>
public sealed class ArsenalScreen : BaseViewController;
