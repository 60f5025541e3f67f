using Sixfold.Game.Ui;

namespace Sixfold.Game.Economy;

/// <summary>Sells the subscription.</summary>
public sealed class VIPDialog : BaseViewController;
