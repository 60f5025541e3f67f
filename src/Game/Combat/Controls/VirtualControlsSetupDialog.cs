using Sixfold.Game.Ui;

namespace Sixfold.Game.Combat;

/// <summary>Moves and sizes the controls on the screen.</summary>
public sealed class VirtualControlsSetupDialog : BaseViewController;
