using Sixfold.Game.Ui;

namespace Sixfold.Game.Services;

/// <summary>Sells the subscription.</summary>
public sealed class VIPDialog : BaseViewController;
