using Sixfold.Game.Ui;

namespace Sixfold.Game.Economy;

/// <summary>Says that something is on its way.</summary>
public sealed class WheelLoader : BaseViewController;
