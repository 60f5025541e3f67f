namespace Sixfold.Game.Services;

/// <inheritdoc cref="IProductData"/>
public sealed class IAPProductInfo(string productId) : IProductData
{
    public string ProductId { get; set; } = productId;

    public bool Initialized { get; set; }

    public bool Available { get; set; }

    public decimal Price { get; set; }

    public string? PriceString { get; set; }

    public string? Title { get; set; }

    public string? Description { get; set; }
}
