namespace Sixfold.Game.Services;

/// <summary>Takes real money.</summary>
public interface IStorePlatform
{
    IProductData GetProduct(string productId);

    /// <param name="done">True when the money was paid.</param>
    void Buy(string productId, Action<bool> done);
}
