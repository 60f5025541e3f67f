namespace Sixfold.Game.Ui;

/// <inheritdoc/>
public sealed class UIBehaviourEventListener : RectListener<UIBehaviourEventListener>;
