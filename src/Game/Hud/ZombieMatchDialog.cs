using Sixfold.Game.Ui;

namespace Sixfold.Game.Hud;

/// <summary>Gathers players against the dead.</summary>
public sealed class ZombieMatchDialog : BaseViewController;
