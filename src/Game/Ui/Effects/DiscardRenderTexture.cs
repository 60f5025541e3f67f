using Sixfold.Engine;

namespace Sixfold.Game.Ui;

/// <summary>
/// Marks a camera whose picture nobody needs once it was shown. Cameras begin each picture anew, so nothing is left to do.
/// Only for whoever builds on the game.
/// </summary>
public sealed class DiscardRenderTexture : Component;
