using System.Numerics;
using Sixfold.Engine;
using Sixfold.Game.Arsenal;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Economy;
using Sixfold.Game.Lobby;
using Sixfold.Game.Players;
using Sixfold.Game.Tests.Ui;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Tests.Economy;

public sealed class StorageTests
{
    private const int EpicCase = 4;

    [Theory]
    [InlineData(null, "Cases")]
    [InlineData(ArsenalMenuTab.Keys, "Keys")]
    public void The_asked_page_opens_and_holds_each_card_once(ArsenalMenuTab? tab, string page)
    {
        using var game = new ViewWorld();
        DBManager.Init(null, false).MoveNext();
        var storage = Open(game, tab);
        Assert.Equal(page, Assert.Single(storage.Owner.GetAllInChildren<ShopPage>()).Owner.Name);
        Assert.True(storage.menu!.hoverImage!.Owner.IsActive);
        // Back and forth while it still fills.
        foreach (var next in new[] { storage.keysTabButton, storage.caseTabButton, storage.keysTabButton })
        {
            storage.menu.OnClickAction(next!, instant: true);
            game.Frames(2);
        }
        game.Frames(40);
        Assert.Equal(ShopItemsData.Instance.keysItems.Count, storage.keysContainer!.Owner.GetAllInChildren<ShopItem>(evenInactive: true).Count);
    }

    /// <summary>As by a look at its first gun.</summary>
    [Fact]
    public void The_shops_page_of_guns_is_whole_though_it_was_hidden_while_it_filled()
    {
        using var game = new ViewWorld();
        DBManager.Init(null, false).MoveNext();
        var shop = (ShopScreen)game.Dialogs.CreateDialog(ViewName.ShopScreen);
        game.Frames(20);
        shop.menu!.OnClickAction(shop.Owner.FindDeep("GunsTab")!.Get<MenuPanelItem>()!, instant: true);
        game.Frames(3);
        game.Send(NotificationType.HideAllScreens);
        game.Frames(3);
        game.Send(NotificationType.ShowAllScreens);
        game.Frames(60);
        Assert.Single(shop.gunsContainer!.Children, static card => card.Owner.Name == "Later");
    }

    [Fact]
    public void Who_lacks_money_sees_what_would_bring_it()
    {
        using var game = new ViewWorld();
        var offer = ShopItemsData.Instance.cashItems[0];
        game.Send(NotificationType.ShowResourceAlert, new ShowResourceAlertNotificationParams { ProductItem = offer });
        Assert.Equal(offer.DisplayName, Assert.Single(game.World.Find<ResourceAlertDialog>()!.Owner.GetAllInChildren<ShopItem>()).Owner.Name);
    }

    [Fact]
    public void Keys_for_cash_never_cost_gold()
    {
        using var game = new ViewWorld();
        DBManager.Init(null, false).MoveNext();
        var user = UserDBManager.user.Current;
        (user.softCurrency, user.goldCurrency, user.keysCurrency) = (100, 5000, 0);
        var storage = Open(game, ArsenalMenuTab.Keys);
        game.Frames(40);
        var card = storage.Owner.GetAllInChildren<ShopSubItem>().Find(static card => card.Settings?.BuyCurrency == MoneyType.SoftCurrency)!;
        card.OnBuyClick();
        Assert.Null(game.World.Find<ResourceAlertDialog>());
        Assert.NotNull(game.Dialogs.GetOpenedDialogByName(ViewName.AlertDialog));
        user.softCurrency = card.Settings!.BuyCount;
        card.OnBuyClick();
        Assert.Equal((0, 5000, card.Settings.SellCount), (user.softCurrency, user.goldCurrency, user.keysCurrency));
    }

    [Fact]
    public void Cards_stay_whole_in_a_window_that_becomes_wider()
    {
        using var game = new ViewWorld();
        DBManager.Init(null, false).MoveNext();
        var cards = Assert.Single(Open(game, null).Owner.GetAllInChildren<ShopPage>()).cards!;
        foreach (var window in (Vector2[])[new(1024, 768), new(2560, 1080)])
        {
            game.World.Module<CameraModule>().PixelSize = window;
            game.Frames(2);
            Assert.InRange(cards.Size.Y, 600, ((RectTransform)cards.Parent!).Size.Y);
        }
    }

    [Fact]
    public void A_case_shows_how_many_there_are_until_the_last_is_opened()
    {
        using var game = new ViewWorld();
        DBManager.Init(null, false).MoveNext();
        Belongings.Give(DBManager.chestTable.GetRecordById<ChestRecord>(EpicCase)!.item!, 2);
        var storage = Open(game, null);
        var card = storage.Owner.GetAllInChildren<CaseShopItem>().Find(static card => card.caseId == EpicCase)!;
        // What a video or the lobby opens is open to everybody.
        foreach (var open in new[] { ChestsData.Instance.GetAdChest, ChestsData.Instance.GetChestByRarity(ItemRarity.Rare) })
        {
            var free = storage.Owner.GetAllInChildren<CaseShopItem>().Find(card => card.caseId == open)!;
            Assert.Equal((true, false, ""), (free.buyButton!.IsActive, free.lockObject!.IsActive, free.countText!.Text));
        }
        for (var left = 2; left >= 0; left--)
        {
            Assert.Equal((left > 0 ? $"x{left}" : "", left > 0, left == 0), (card.countText!.Text, card.buyButton!.IsActive, card.lockObject!.IsActive));
            UserDBManager.userInventory.RemoveItem(DBManager.chestTable.GetRecordById<ChestRecord>(EpicCase)!.idItem, 1, false);
            game.Send(NotificationType.OnItemDropedfromCase, new NotificationParams(new object[] { EpicCase, 1 }));
        }
    }

    [Fact]
    public void A_mark_leads_to_a_new_capsule_and_goes_once_it_is_seen()
    {
        using var game = new ViewWorld();
        DBManager.Init(null, false).MoveNext();
        UserDBManager.user.Current.NewUnlockedItems = [];
        Belongings.Give(DBManager.chestTable.First(static box => box.chestPrefab == "PaintCapsule").item!, 1);
        var menu = (MainMenuWidget)game.Dialogs.CreateDialog(ViewName.MainMenuWidget);
        var storage = Open(game, null);
        Assert.Equal((true, false, true), Marks());
        storage.menu!.OnClickAction(storage.capsulesTabButton!, instant: true);
        game.Frames(30);
        Assert.Equal((false, false, false), Marks());

        (bool, bool, bool) Marks() => (
            menu.ItemsData.Find(static row => row.ViewName == ViewName.StorageScreen)!.Item!._notifyIcon!.IsActive,
            storage.casesNotification!.notifyObject!.IsActive,
            storage.capsulesNotification!.notifyObject!.IsActive);
    }

    private static StorageScreen Open(ViewWorld game, ArsenalMenuTab? tab)
    {
        game.Frames(10);
        game.Send(NotificationType.ShowView, ShowViewNotificationParams.Get(ViewName.StorageScreen, data: tab));
        game.Frames(60);
        return (StorageScreen)game.Dialogs.GetOpenedDialogByName(ViewName.StorageScreen)!;
    }
}
