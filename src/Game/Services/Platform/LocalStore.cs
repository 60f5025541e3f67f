using System.Text.Json;
using Sixfold.Engine;
using Sixfold.Game.Core;

namespace Sixfold.Game.Services;

/// <summary>
/// Sells like a store but takes no money. What its price list leaves out can't be bought. Like a real one it keeps what was paid until the game
/// has delivered it.
/// </summary>
public sealed class LocalStore : IStorePlatform
{
    private readonly List<StoreProduct> products = [];
    private List<StorePurchase> unfinished = [];

    /// <summary>Asks the player; answers null for yes, else why nothing is sold.</summary>
    public Action<StoreProduct, Action<PurchaseFailureReason?>> Confirm { get; set; } = StoreWindow.Ask;

    public IReadOnlyList<StoreProduct> Products => products;

    public IReadOnlyList<StorePurchase> Unfinished => unfinished;

    private static string FilePath => Path.Combine(DataFolders.Persistent, "purchases.json");

    public void Open(IReadOnlyList<StoreOrder> orders, Action<bool> done) => NextFrame.Call(() =>
    {
        products.Clear();
        var list = World.Current.Content.Load<LocalStoreSettings>("Settings/LocalStore");
        foreach (var order in orders)
            if (list?.prices.Find(p => p.product == order.ProductId) is { } entry && !products.Exists(p => p.Id == order.ProductId))
                products.Add(new StoreProduct(order.ProductId, order.Title, "", Math.Round((decimal)entry.price, 2), list.currency));
        unfinished = Read();
        done(list is not null);
    });

    public void Purchase(StoreProduct product, string purpose, Action<StorePurchase> done) => Confirm(product, failure =>
    {
        var number = Guid.NewGuid().ToString("N");
        var purchase = new StorePurchase(product.Id, purpose, failure, number, "local:" + number);
        if (failure is null)
        {
            unfinished.Add(purchase);
            Write();
        }
        NextFrame.Call(() => done(purchase));
    });

    public void Finish(StorePurchase purchase)
    {
        if (unfinished.Remove(purchase))
            Write();
    }

    private static List<StorePurchase> Read()
    {
        try
        {
            return File.Exists(FilePath) ? JsonSerializer.Deserialize<List<StorePurchase>>(SafeFile.Read(FilePath)) ?? [] : [];
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException or JsonException)
        {
            Log.Exception(error, "reading open purchases");
            return [];
        }
    }

    private void Write()
    {
        try
        {
            SafeFile.Write(FilePath, JsonSerializer.SerializeToUtf8Bytes(unfinished), isPrivate: true);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            // The purchases are still known in this run.
            Log.Exception(error, "keeping open purchases");
        }
    }
}
