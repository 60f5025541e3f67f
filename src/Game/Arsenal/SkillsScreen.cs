using Sixfold.Game.Ui;

namespace Sixfold.Game.Arsenal;

/// <summary>The player's skills.</summary>
public sealed class SkillsScreen : BaseViewController;
