namespace Sixfold.Game.Ui;

/// <inheritdoc/>
/// <remarks>Only for whoever builds on the game.</remarks>
public sealed class UIBehaviourEventListener : RectListener<UIBehaviourEventListener>;
