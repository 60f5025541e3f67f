using Sixfold.Game.Ui;

namespace Sixfold.Game.Hud;

/// <summary>What the waves brought.</summary>
public sealed class ZombieRewardScreen : BaseViewController;
