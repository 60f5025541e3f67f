using Sixfold.Engine;
using Sixfold.Game.Data;

namespace Sixfold.Game.Ui;

/// <summary>How the pictures of items shine by their rarity.</summary>
public sealed class ImageMatFXData : DataAsset
{
    public List<ItemImageFX> uniqItemFXS = [];
    public ImageFXPack commonFX = new();
    public ImageFXPack rareFX = new();
    public ImageFXPack epicFX = new();
    public ImageFXPack exoticFX = new();
    public ImageFXPack polarFX = new();
    public ImageFXPack premiumFX = new();

    public static ImageMatFXData Instance => DataSet.Load<ImageMatFXData>("Settings/DataSets/ImageMatFXData");

    public ImageFXPack GetPremiumItemFX => premiumFX;

    /// <summary>Null for an item without a shine of its own.</summary>
    public ImageFXPack? GetUniqFXPackByItemId(int itemId) => uniqItemFXS.Find(unique => unique.item?.id == itemId)?.fxPack;

    public ImageFXPack? GetFXByItemRarity(ItemRarity rarity) => rarity switch
    {
        ItemRarity.Common => commonFX,
        ItemRarity.Rare => rareFX,
        ItemRarity.Epic => epicFX,
        ItemRarity.Exotic => exoticFX,
        ItemRarity.PolarAurora => polarFX,
        _ => null,
    };
}
