using Sixfold.Game.Data;

namespace Sixfold.Game.Economy;

/// <summary>The gold that the game pays for a thing that the player has already.</summary>
internal static class ResalePrice
{
    public static int Of(ItemRecord item, IapProductsSettings products) => DiscardItemSetting.Instance.GetDiscardCostByType(TypeOf(item, products));

    private static DiscardType TypeOf(ItemRecord item, IapProductsSettings products) =>
        products.FindProductOf(item.id) is not null ? DiscardType.Premium
        : item.ItemRarity < ItemRarity.PolarAurora ? (DiscardType)item.ItemRarity
        : DiscardType.Common;
}
