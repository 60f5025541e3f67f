using Sixfold.Game.Ui;

namespace Sixfold.Game.Economy;

/// <summary>Opens a case.</summary>
public sealed class CaseOpeningDialog : BaseViewController;
