using Sixfold.Game.Ui;

namespace Sixfold.Game.Economy;

/// <summary>Shows what a case may hold.</summary>
public sealed class CaseInspectDialog : BaseViewController;
