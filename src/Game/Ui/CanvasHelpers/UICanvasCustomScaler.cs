using Sixfold.Engine;

namespace Sixfold.Game.Ui;

/// <summary>Marks a canvas that might scale in its own way one day. Only for whoever builds on the game.</summary>
public sealed class UICanvasCustomScaler : Component;
