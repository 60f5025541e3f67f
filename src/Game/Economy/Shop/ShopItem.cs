using Sixfold.Game.Data;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Economy;

/// <summary>Something to buy: a product for real money, or an exchange. It has three faces and shows that of its kind.</summary>
public sealed class ShopItem : ProductView
{
    /// <summary>Goes once it was sold.</summary>
    public bool doDestroyItemAfterBuy;

    public ShopSubItem? normalItem, mostPopularItem, bestValueItem;

    public override void Init(ResourceProductSettings settings)
    {
        Owner.Name = settings.DisplayName;
        Choose(settings.Type)?.Init(settings, doDestroyItemAfterBuy);
    }

    public void Init(IAPProductSettings settings)
    {
        Owner.Name = settings.ProductID;
        Choose(settings.Type)?.Init(settings, doDestroyItemAfterBuy);
    }

    /// <summary>One face may serve several kinds.</summary>
    private ShopSubItem? Choose(ShopItemType type)
    {
        var chosen = type switch
        {
            ShopItemType.Normal => normalItem,
            ShopItemType.MostPopular => mostPopularItem,
            ShopItemType.BestValue => bestValueItem,
            _ => null,
        };
        if (chosen is not null)
            foreach (var face in (ShopSubItem?[])[normalItem, mostPopularItem, bestValueItem])
                face?.Owner.SetActive(face == chosen);
        return chosen;
    }
}
