using Sixfold.Game.Ui;

namespace Sixfold.Game.Services;

/// <summary>Sells premium bullets.</summary>
public sealed class PremiumBulletsDialog : BaseViewController;
