using Sixfold.Engine;
using Sixfold.Game.Core;

namespace Sixfold.Game.Data;

/// <summary>What the shop sells for real money.</summary>
public sealed class IapProductsSettings : DataAsset, ISettings
{
    /// <summary>By ascending amount.</summary>
    public List<IAPProductSettings> goldItemsList = [];

    public List<IAPProductSettings> gunItemsList = [];
    public IAPProductSettings vipSubscription = new();
    public IAPProductSettings premiumCase = new();
    public IAPProductSettings killScreenMedpack = new();
    public IAPProductSettings primePack = new();
    public PremiumBulletsSettings doubleArmor = new();
    public IAPProductSettings season_premium = new();
    public IAPProductSettings season_premium_plus = new();

    /// <summary>Products that don't switch the advertisements off.</summary>
    public List<string> notDisableAdsIds = [];

    /// <summary>A new list of every product that may turn up on a card; the season passes have a place of their own.</summary>
    public List<IAPProductSettings> GetAllProducts =>
        [.. goldItemsList, .. gunItemsList, vipSubscription, premiumCase, killScreenMedpack, primePack, doubleArmor];

    /// <summary>The product that sells an item; null for what isn't sold for real money.</summary>
    public IAPProductSettings? FindProductOf(int itemId) => GetAllProducts.Find(product => product.pack.Record?.id == itemId);
}
