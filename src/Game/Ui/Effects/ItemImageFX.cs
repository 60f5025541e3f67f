using Sixfold.Game.Data;

namespace Sixfold.Game.Ui;

/// <summary>The shine of one item alone.</summary>
public sealed class ItemImageFX
{
    public ItemSetting? item;
    public ImageFXPack fxPack = new();
}
