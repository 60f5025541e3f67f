using Sixfold.Game.Ui;

namespace Sixfold.Game.Economy;

/// <summary>The wheel of fortune.</summary>
public sealed class SpinWheelDialog : BaseViewController;
