using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Economy;
using Sixfold.Game.Services;
using Sixfold.Game.Tests.Profiles;

namespace Sixfold.Game.Tests.Services;

public sealed class StoreTests : IDisposable
{
    private readonly PlayerGame game = new();
    private readonly LocalStore platform = new() { Confirm = (_, answer) => answer(null) };
    private readonly StoreService store;
    private readonly List<string> answers = [];

    public StoreTests()
    {
        Platforms.Store = platform;
        store = App.Instance.Get<StoreService>()!;
        game.Frames(2);
        Assert.True(store.IsInitialized());
        platform.Open([new StoreOrder("gold_80", "gold_80", false, "Gold"), new StoreOrder("unpriced", "unpriced", false, "Nothing")], _ => { });
        game.Frames(2);
    }

    public void Dispose() => game.Dispose();

    [Fact]
    [Provokes("in a purchase")]
    [Provokes("UserCancelled")]
    public void A_purchase_answers_once_and_later()
    {
        Assert.Equal(("$0.99", true), (store.GetProductInfo("gold_80").PriceString, store.GetProductInfo("gold_80").Available));
        store.BuyProduct("gold_80", id => answers.Add("bought " + id), id => answers.Add("failed " + id));
        Assert.Empty(answers);
        game.Frames(3);
        Assert.Equal(["bought gold_80"], answers);

        platform.Confirm = (_, answer) => answer(PurchaseFailureReason.UserCancelled);
        store.BuyProduct("gold_80", id => answers.Add("bought " + id), id => answers.Add("failed " + id));
        game.Frames(3);
        Assert.Equal(["bought gold_80", "failed gold_80"], answers);
    }

    [Fact]
    public void What_has_no_price_is_not_sold()
    {
        IAPNotificationParams? result = null;
        App.Instance.Subscribe(NotificationType.OnIAPProcessingResult, (_, data) => result = data as IAPNotificationParams);
        Assert.False(store.GetProductInfo("unpriced").Available);
        store.BuyProduct("unpriced", _ => answers.Add("bought"), answers.Add);
        Assert.Empty(answers);
        game.Frames(3);
        Assert.Equal(PurchaseFailureReason.Unknown, result!.FailureReason);
        Assert.Equal(["unpriced"], answers);
    }

    [Fact]
    public void A_second_click_buys_nothing_and_the_next_one_does()
    {
        var tills = new Queue<Action<PurchaseFailureReason?>>();
        platform.Confirm = (_, answer) => tills.Enqueue(answer);
        for (var click = 0; click < 2; click++)
            store.BuyProduct("gold_80", _ => answers.Add("bought"), _ => answers.Add("refused"));
        game.Frames(3);
        Assert.Equal(["refused"], answers);
        tills.Dequeue()(null);
        game.Frames(3);
        store.BuyProduct("gold_80", _ => answers.Add("bought"), null);
        tills.Dequeue()(null);
        game.Frames(3);
        Assert.Equal(["refused", "bought", "bought"], answers);
        Assert.Equal((160, 0), (game.Data.HardCurrency, tills.Count));
    }

    /// <summary>The program may be stopped at any moment after the player has said yes.</summary>
    [Theory]
    [InlineData(false, false)]
    [InlineData(true, false)]
    [InlineData(true, true)]
    public void What_was_paid_when_the_program_was_stopped_is_delivered_once(bool wasDelivered, bool isInMatch)
    {
        using var folder = new TestFolder();
        string left;
        using (var stopped = new PlayerGame(folder.Root))
        {
            Platforms.Store = new LocalStore { Confirm = (_, answer) => answer(null) };
            Platforms.Store.Open([new StoreOrder("gold_80", "gold_80", false, "Gold")], _ => { });
            stopped.Until(() => App.Instance.Get<StoreService>()!.GetProductInfo("gold_80").Available);
            if (isInMatch)
                stopped.EnterMatch();
            App.Instance.Get<StoreService>()!.BuyProduct("gold_80", null, null);
            var paid = File.ReadAllBytes(Path.Combine(folder.Root, "purchases.json"));
            if (wasDelivered)
                stopped.Until(() => stopped.Data.HardCurrency == 80);
            left = stopped.Kill();
            // The store has heard nothing of the delivery.
            File.WriteAllBytes(Path.Combine(left, "purchases.json"), paid);
        }
        for (var start = 0; start < 2; start++)
        {
            using var next = new PlayerGame(left);
            next.Until(() => next.Data.HardCurrency == 80 && Platforms.Store.Unfinished.Count == 0);
            next.Frames(10);
            Assert.Equal(80, next.Data.HardCurrency);
        }
    }

    /// <summary>A name that content misspells would take the money and give nothing.</summary>
    [Fact]
    public void Every_product_gives_what_a_player_can_see()
    {
        using var other = new PlayerGame();
        Platforms.Store = new LocalStore { Confirm = (_, answer) => answer(null) };
        var till = App.Instance.Get<StoreService>()!;
        var orders = new List<StoreOrder>();
        foreach (var price in other.World.Content.Load<LocalStoreSettings>("Settings/LocalStore")!.prices)
            orders.Add(new StoreOrder(price.product, price.product, false, price.product));
        Platforms.Store.Open(orders, _ => { });
        other.Until(() => till.ProductList.Count == orders.Count);
        other.GiveFirstItems();

        foreach (var product in till.ProductList)
        {
            var before = Possessions();
            var isBought = false;
            // A counter is bought for a weapon.
            var purpose = product.Id.StartsWith("counter_", StringComparison.Ordinal) ? $"{UserDBManager.userWeapons.First<UserWeaponRecord>().weaponId}" : "";
            till.BuyProduct(product.Id, _ => isBought = true, id => Assert.Fail($"{id} was refused."), purpose);
            other.Until(() => isBought);
            Assert.True(before != Possessions(), $"{product.Id} gives nothing.");
        }

        string Possessions()
        {
            var user = other.User;
            return string.Join(' ', user.softCurrency, user.goldCurrency, user.keysCurrency, user.vipStatus, user.primeBought, user.doubleDamageShots, user.season_vip_status, user.season_vip_plus_status,
                UserDBManager.userInventory.Sum(static owned => ((UserInventoryRecord)owned).itemCount), string.Join(',', UserDBManager.userWeapons.Select(static own => ((UserWeaponRecord)own).purchasedStatTracksItemIDs)));
        }
    }
}
