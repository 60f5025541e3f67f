using Sixfold.Game.Ui;

namespace Sixfold.Game.Economy;

/// <summary>Sells premium bullets.</summary>
public sealed class PremiumBulletsDialog : BaseViewController;
