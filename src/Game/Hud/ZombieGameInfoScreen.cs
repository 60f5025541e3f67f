using Sixfold.Game.Ui;

namespace Sixfold.Game.Hud;

/// <summary>The menu between waves.</summary>
public sealed class ZombieGameInfoScreen : BaseViewController;
