using Sixfold.Engine;

namespace Sixfold.Game.Ui;

/// <summary>How an item's pictures shine.</summary>
public sealed class ImageFXPack
{
    public UiMaterial? mainIconFX;

    /// <summary>For the glow behind the picture.</summary>
    public UiMaterial? glowIconFX;
}
