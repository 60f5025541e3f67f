using Sixfold.Engine;

namespace Sixfold.Game.Ui;

/// <summary>Marks a canvas that might scale in its own way one day.</summary>
public sealed class UICanvasCustomScaler : Component;
