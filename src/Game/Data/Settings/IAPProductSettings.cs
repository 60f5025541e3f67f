using Sixfold.Engine;

namespace Sixfold.Game.Data;

/// <summary>A product sold for real money.</summary>
public class IAPProductSettings : IAPItem
{
    public string DisplayName = "";

    /// <summary>What the buyer gets.</summary>
    public RewardPack pack;

    public ShopItemType Type;
    public Sprite? Icon;

    [Authored] private string productId = "";

    public string ProductID => productId;
}
