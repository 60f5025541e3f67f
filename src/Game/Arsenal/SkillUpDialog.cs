using Sixfold.Game.Ui;

namespace Sixfold.Game.Arsenal;

/// <summary>Confirms that a skill rose.</summary>
public sealed class SkillUpDialog : ConfirmationDialog;
