namespace Sixfold.Game.Services;

/// <summary>What screens show of a product sold for real money.</summary>
public interface IProductData
{
    string ProductId { get; }

    /// <summary>The store knows the product.</summary>
    bool Initialized { get; }

    /// <summary>It can be bought now.</summary>
    bool Available { get; }

    decimal Price { get; }

    /// <summary>With its currency, as the store writes it.</summary>
    string? PriceString { get; }

    string? Title { get; }

    string? Description { get; }
}
