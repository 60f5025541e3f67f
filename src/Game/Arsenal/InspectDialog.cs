using Sixfold.Game.Ui;

namespace Sixfold.Game.Arsenal;

/// <summary>Shows an item from all sides.</summary>
public sealed class InspectDialog : BaseViewController;
