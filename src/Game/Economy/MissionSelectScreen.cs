using Sixfold.Game.Ui;

namespace Sixfold.Game.Economy;

/// <summary>The choice of a mission.</summary>
public sealed class MissionSelectScreen : BaseViewController;
