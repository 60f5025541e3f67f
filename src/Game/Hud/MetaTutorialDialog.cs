using Sixfold.Game.Ui;

namespace Sixfold.Game.Hud;

/// <summary>Leads through the lobby.</summary>
public sealed class MetaTutorialDialog : BaseViewController;
