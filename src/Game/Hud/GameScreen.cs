using Sixfold.Game.Ui;

namespace Sixfold.Game.Hud;

/// <summary>All that a player sees and touches while he fights.</summary>
public sealed class GameScreen : BaseViewController;
