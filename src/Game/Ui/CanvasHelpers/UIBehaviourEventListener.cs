namespace Sixfold.Game.Ui;

/// <inheritdoc/>
/// <remarks>Only for whoever builds on the game, which itself uses <c>RectTransform.Changed</c>.</remarks>
public sealed class UIBehaviourEventListener : RectListener<UIBehaviourEventListener>;
