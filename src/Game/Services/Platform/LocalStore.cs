using System.Collections;
using System.Globalization;
using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Services;

/// <summary>A store that takes no money: it shows fixed prices and asks the player to confirm.</summary>
public sealed class LocalStore : IStorePlatform
{
    private const string PricesPath = "Settings/LocalStorePrices";

    public IProductData GetProduct(string productId) => new LocalProduct(productId, FindPrice(productId));

    public void Buy(string productId, Action<bool> done)
    {
        var product = GetProduct(productId);
        if (!product.Available || App.SharedNotificationDispatcher is not { } dispatcher)
        {
            World.Current.StartRoutine(Later(() => done(false)));
            return;
        }

        dispatcher.Dispatch(NotificationType.ShowAlert, new ShowAlertNotificationParams
        {
            AlertType = AlertDialogType.YesNo,
            Title = product.PriceString,
            Body = $"This is a test purchase of \"{productId}\". No money is taken.",
            CloseDelegate = (result, _) => World.Current.StartRoutine(Later(() => done(result == AlertCloseResult.Positive))),
        });
    }

    private static decimal? FindPrice(string productId)
    {
        foreach (var line in (World.Current.Content.Load<TextAsset>(PricesPath)?.Text ?? "").Split('\n'))
        {
            if (line.Split(' ', StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries) is [var id, var price] && id == productId)
                return decimal.Parse(price, CultureInfo.InvariantCulture);
        }

        return null;
    }

    private static IEnumerator Later(Action answer)
    {
        yield return null;
        answer();
    }

    private sealed record LocalProduct(string ProductId, decimal? Known) : IProductData
    {
        public bool Initialized => Known != null;

        public bool Available => Known != null;

        public decimal Price => Known ?? 0;

        public string? PriceString => Known is { } price ? string.Create(CultureInfo.InvariantCulture, $"${price:0.00}") : null;

        public string? Title => null;

        public string? Description => null;
    }
}
