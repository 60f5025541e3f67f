using Sixfold.Game.Core;

namespace Sixfold.Game.Services;

/// <summary>A product as the store sells it.</summary>
/// <param name="Id">The game's id of it.</param>
/// <param name="Currency">By its three letters, such as "USD".</param>
public sealed record StoreProduct(string Id, string Title, string Description, decimal Price, string Currency)
{
    public string PriceString => StringUtil.getFormattedCurrencyString(Price, Currency);
}
