using Sixfold.Game.Ui;

namespace Sixfold.Game.Hud;

/// <summary>All that a player sees and touches while the dead come.</summary>
public sealed class ZombieGameScreen : BaseViewController;
