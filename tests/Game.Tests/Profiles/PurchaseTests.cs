using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Economy;
using Sixfold.Game.Services;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Tests.Profiles;

public sealed class PurchaseTests : IDisposable
{
    private readonly PlayerGame game = new();
    private readonly List<ShowResourceAlertNotificationParams> alerts = [];
    private readonly Queue<Action<PurchaseFailureReason?>> tills = [];

    public PurchaseTests()
    {
        App.Instance.Subscribe(NotificationType.ShowResourceAlert, OnAlert);
        Platforms.Store = new LocalStore { Confirm = (_, answer) => tills.Enqueue(answer) };
        Platforms.Store.Open([.. new[] { "gold_80", "gold_250" }.Select(id => new StoreOrder(id, id, false, id))], _ => { });
        game.Frames(6);
    }

    public void Dispose() => game.Dispose();

    [Theory]
    [InlineData(MoneyType.SoftCurrency, 100, 100, 0, true)]
    [InlineData(MoneyType.SoftCurrency, 99, 100, 0, false)]
    [InlineData(MoneyType.None, 0, 1000, 0, true)]
    public void Money_that_is_there_is_enough_at_once(MoneyType type, int cash, int cost, int calls, bool isEnough)
    {
        game.Data.AddCurrency(MoneyType.SoftCurrency, cash);
        Assert.Equal(isEnough, game.Data.IsEnoughResources(type, cost, false, _ => calls++));
        Assert.Equal(0, calls);
        Assert.Equal(isEnough, game.Data.IsEnoughResources(type, cost, true, _ => calls++));
        Assert.Equal((isEnough ? 1 : 0, isEnough ? 0 : 1), (calls, alerts.Count));
    }

    [Fact]
    public void The_missing_gold_is_bought_before_the_exchange()
    {
        var answers = new List<bool>();
        game.Data.AddCurrency(MoneyType.HardCurrency, 3);
        Assert.False(game.Data.IsEnoughResources(MoneyType.SoftCurrency, 400, true, answers.Add));
        Assert.Equal((500, "$0.99"), (alerts[0].ProductItem!.SellCount, alerts[0].Price!.price));
        Assert.Contains("Handful of gold", alerts[0].Note);

        Close(0, AlertCloseResult.Positive);
        // Meanwhile another screen asks for something else, and its alert is closed.
        game.Data.IsEnoughResources(MoneyType.KeysCurrency, 1, true, _ => Assert.Fail("It was declined."));
        Close(1, AlertCloseResult.Negative);
        Close(0, AlertCloseResult.Positive);
        Assert.Empty(answers);
        Pay(null);

        Assert.Equal([true], answers);
        Assert.Equal((500, 63), (game.Data.SoftCurrency, game.Data.HardCurrency));
        Assert.Empty(tills);
    }

    [Fact]
    [Provokes("UserCancelled")]
    public void Each_of_two_purchases_reaches_the_one_who_asked()
    {
        var answers = new List<string>();
        game.Data.IsEnoughResources(MoneyType.HardCurrency, 50, true, _ => answers.Add("first"));
        game.Data.IsEnoughResources(MoneyType.HardCurrency, 200, true, _ => answers.Add("second"));
        Close(0, AlertCloseResult.Positive);
        Close(1, AlertCloseResult.Positive);
        Pay(null);
        Assert.Equal(["first"], answers);
        Pay(PurchaseFailureReason.UserCancelled);
        Assert.Equal(["first"], answers);
        Assert.Equal(80, game.Data.HardCurrency);
    }

    [Fact]
    public void What_nothing_on_offer_covers_is_not_sold()
    {
        var dearest = ShopItemsData.GetItemsByCategorie(ShopItemCategories.Cash)!.Max(offer => offer.SellCount);
        Assert.False(game.Data.IsEnoughResources(MoneyType.SoftCurrency, dearest + 1, true, _ => Assert.Fail("There is no money.")));
        Assert.False(game.Data.IsEnoughResources((MoneyType)9, 1, true, _ => Assert.Fail("There is no such money.")));
        Assert.Empty(alerts);
    }

    /// <summary>The shop sells them for cash, too, but what is missing here is reckoned in gold.</summary>
    [Fact]
    public void Missing_keys_are_offered_for_gold()
    {
        game.Data.AddCurrency(MoneyType.HardCurrency, 1000);
        foreach (var cost in ShopItemsData.GetItemsByCategorie(ShopItemCategories.Keys)!.Select(static offer => offer.SellCount))
            game.Data.IsEnoughResources(MoneyType.KeysCurrency, cost, true);
        Assert.All(alerts, static alert => Assert.Equal(MoneyType.HardCurrency, alert.ProductItem!.BuyCurrency));
        Assert.NotEmpty(alerts);
    }

    [Fact]
    public void Gold_that_was_spent_meanwhile_makes_no_debt()
    {
        game.Data.AddCurrency(MoneyType.HardCurrency, 20);
        game.Data.IsEnoughResources(MoneyType.SoftCurrency, 400, true, _ => Assert.Fail("There is no money."));
        game.Data.RemoveCurrency(MoneyType.HardCurrency, 15);
        Close(0, AlertCloseResult.Positive);
        Assert.Equal((0, 5), (game.Data.SoftCurrency, game.Data.HardCurrency));
    }

    [Fact]
    public void Whoever_paid_is_remembered_unless_it_was_for_a_trifle()
    {
        foreach (var (product, isRemembered) in new[] { ("gold_80", false), ("gold_250", true) })
        {
            App.Instance.Get<StoreService>()!.BuyProduct(product, null, null);
            Pay(null);
            Assert.Equal(isRemembered, game.User.wasPayment);
        }
    }

    private void OnAlert(NotificationType type, NotificationParams? data) => alerts.Add((ShowResourceAlertNotificationParams)data!);

    private void Close(int alert, AlertCloseResult result)
    {
        alerts[alert].CloseDelegate!(result, alerts[alert].Payload);
        game.Frames(6);
    }

    private void Pay(PurchaseFailureReason? failure)
    {
        tills.Dequeue()(failure);
        game.Frames(6);
    }
}
