namespace Sixfold.Game.Ui;

/// <summary>A view that is yet to be built.</summary>
public sealed class ComingSoonView : BaseViewController;
