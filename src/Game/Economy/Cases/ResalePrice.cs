using Sixfold.Game.Data;

namespace Sixfold.Game.Economy;

/// <summary>The gold that the game pays for a thing that the player has already.</summary>
internal static class ResalePrice
{
    public static int Of(ItemRecord item, IapProductsSettings products) => DiscardItemSetting.Instance.GetDiscardCostByType(TypeOf(item, products));

    // The rarest have no price of their own.
    private static DiscardType TypeOf(ItemRecord item, IapProductsSettings products) =>
        products.FindProductOf(item.id) is not null ? DiscardType.Premium
        : (DiscardType)Math.Min((int)item.ItemRarity, (int)DiscardType.Exotic);
}
