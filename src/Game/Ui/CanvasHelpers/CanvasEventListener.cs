namespace Sixfold.Game.Ui;

/// <inheritdoc/>
public sealed class CanvasEventListener : RectListener<CanvasEventListener>;
