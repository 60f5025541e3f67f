using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Economy;
using Sixfold.Game.Hud;
using Sixfold.Game.Players;
using Sixfold.Game.Services;
using Sixfold.Game.Tests.Ui;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Tests.Economy;

public sealed class BonusCardTests
{
    [Fact]
    public void One_card_is_free_and_the_others_are_turned_over_for_nothing()
    {
        using var game = new ViewWorld();
        DBManager.Init(null, false).MoveNext();
        game.Frames(10);
        var player = App.Instance.Get<IPlayerDataService>()!;
        game.Send(NotificationType.ShowView, ShowViewNotificationParams.Get(ViewName.RewardScreen, data: new MatchReward(player, GameSettings.Instance)));
        game.Frames(10);
        var screen = (RewardScreen)game.Dialogs.GetOpenedDialogByName(ViewName.RewardScreen)!;
        game.Frames(200);
        Assert.False(screen.mainRewardGroup!.IsActive);
        var cards = screen.Owner.GetAllInChildren<WINBonusRewardItem>();
        var before = Wealth();
        var title = screen.bonusRewardsContainer!.rewardscCountText!;
        Assert.Equal("Bonus rewards: choose 1", title.Text);
        cards[1].OnClickButton();
        cards[1].OnClickButton();
        Assert.Equal("Bonus rewards", title.Text);
        var pack = cards[1].view!.CurrentRewardPack;
        Assert.Equal(before + pack.count, Wealth());
        Assert.All(cards, card => Assert.Equal(card != cards[1], card.viewAdImage!.IsActive));

        Assert.True(screen.mainRewardGroup!.IsActive);

        // The remaining cards are turned over when the player takes the pay.
        screen.bonusRewardsContainer!.OnOpenOthers();
        game.Frames(20);
        Assert.All(cards, static card => Assert.True(card.view!.Owner.IsActive));
        cards[0].OnClickButton();
        game.Frames(60);
        Assert.Equal(before + pack.count, Wealth());
    }

    /// <summary>A case fills the screen while it is opened.</summary>
    [Fact]
    public void A_card_that_was_hidden_while_it_moved_is_whole_afterwards()
    {
        using var game = new ViewWorld();
        DBManager.Init(null, false).MoveNext();
        var card = game.World.Content.Load<WINBonusRewardItem>("Ui/Match/Result/BonusCard")!.Copy(game.Container.ScreensLayer);
        card.Init(new RewardPack { type = RewardType.Resource, resource = MoneyType.HardCurrency, count = 7 });
        card.InitView();
        Hide();
        Assert.Equal(1, card.mainContent!.Get<CanvasGroup>()!.Alpha);
        card.OnClickButton();
        Hide();
        Assert.True(card.view!.Owner.IsActive);

        void Hide()
        {
            game.Frames(3);
            card.Owner.SetActive(false);
            game.Frames(1);
            card.Owner.SetActive(true);
            game.Frames(2);
        }
    }

    /// <summary>The party's next match may open while the player watches the video.</summary>
    [Fact]
    public void A_card_whose_video_was_watched_is_his_also_when_it_has_gone_meanwhile()
    {
        using var game = new ViewWorld();
        DBManager.Init(null, false).MoveNext();
        var card = game.World.Content.Load<WINBonusRewardItem>("Ui/Match/Result/BonusCard")!.Copy(game.Container.ScreensLayer);
        card.Init(new RewardPack { type = RewardType.Resource, resource = MoneyType.HardCurrency, count = 7 });
        game.Frames(1);
        card.Owner.Destroy();
        game.Frames(1);
        var before = Wealth();
        card.OnAdFinished(AdvertisementType.OpenCandy, AdvertisementResult.FAILED);
        card.OnAdFinished(AdvertisementType.OpenCandy, AdvertisementResult.FINISHED);
        Assert.Equal(before + 7, Wealth());
    }

    /// <summary>Of all that cards may hold, charges counted as they are given.</summary>
    private static int Wealth()
    {
        var user = UserDBManager.user.Current;
        var charges = UserDBManager.userInventory.Where(static own => DBManager.itemTable.GetRecordById<ItemRecord>(own.itemId)?.ItemType == DBItemType.Ammo).Sum(static own => own.itemCount);
        return user.softCurrency + user.goldCurrency + user.keysCurrency + charges;
    }
}
