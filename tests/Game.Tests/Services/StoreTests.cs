using Sixfold.Game.Core;
using Sixfold.Game.Services;
using Sixfold.Game.Tests.Profiles;

namespace Sixfold.Game.Tests.Services;

public sealed class StoreTests : IDisposable
{
    private readonly PlayerGame game = new();
    private readonly LocalStore platform = new();
    private readonly StoreService store;
    private readonly List<string> answers = [];

    public StoreTests()
    {
        Platforms.Store = platform;
        store = App.Instance.Get<StoreService>()!;
        game.Frames(2);
        Assert.True(store.IsInitialized());
        platform.Open([new StoreOrder("gold_80", false, "Gold"), new StoreOrder("unpriced", false, "Nothing")], _ => { });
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
}
