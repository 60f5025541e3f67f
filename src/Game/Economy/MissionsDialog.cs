using Sixfold.Game.Ui;

namespace Sixfold.Game.Economy;

/// <summary>Today's missions.</summary>
public sealed class MissionsDialog : BaseViewController;
