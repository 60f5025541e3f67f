namespace Sixfold.Game.Data;

/// <summary>How a card of the shop praises its product.</summary>
public enum ShopItemType
{
    Normal = 0,
    MostPopular = 1,
    BestValue = 2,
}
