using System.Numerics;
using Sixfold.Engine;
using Sixfold.Game.Arsenal;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Economy;
using Sixfold.Game.Players;
using Sixfold.Game.Tests.Core;
using Sixfold.Game.Tests.Profiles;
using Sixfold.Game.Tests.Ui;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Tests.Economy;

public sealed class CaseOpeningTests : IDisposable
{
    private const int RareCase = 3;

    private readonly TestFolder home = new();
    private readonly PlayerGame game;

    public CaseOpeningTests()
    {
        game = new PlayerGame(home.Root);
        game.World.LayViews();
        game.User.isMetaTutorialFinished = true;
        game.User.Save();
    }

    private static ItemRecord Item => DBManager.chestTable.GetRecordById<ChestRecord>(RareCase)!.item!;

    private CaseOpeningDialog? Dialog => App.Instance.Get<DialogsService>()!.GetOpenedDialogByName(ViewName.CaseOpeningDialog) as CaseOpeningDialog;

    public void Dispose()
    {
        game.Dispose();
        home.Dispose();
    }

    [Fact]
    public void The_film_ends_on_what_was_paid_and_given_at_the_click()
    {
        game.Data.AddCurrency(Item.MoneyType, Item.cost * 2);
        Belongings.Give(Item, 2);
        var (dropped, ticks) = (0, 0);
        App.Instance.Subscribe(NotificationType.OnItemDropedfromCase, (_, data) => dropped = data?.GetData is object[] and [RareCase, int item] ? item : 0);
        App.Instance.Subscribe(NotificationType.PlayUISound, (_, sound) => ticks += sound is PlaySoundNotificationParams { SoundType: UISoundType.ListRouletteTick } ? 1 : 0);
        new CaseOpeningData(RareCase).Show();
        game.Frames(60);
        Click();
        Click();
        Assert.Equal((Item.cost, 1), (game.Data.KeysCurrency - Won(MoneyType.KeysCurrency), UserDBManager.userInventory.GetItemCount(Item.id)));
        var drop = CaseDraw.Last!;
        Assert.True(drop.Item.ItemType == DBItemType.Resource || UserDBManager.userInventory.HasItem(drop.Item.id));

        var seconds = 0f;
        for (; dropped == 0 && seconds < 20; seconds += 0.02f)
            game.Frames(1);
        Assert.Equal(drop.Item.id, dropped);
        Assert.InRange(seconds, 5, 9);
        Assert.InRange(ticks, 10, 60);
        Assert.Equal(Item.cost, game.Data.KeysCurrency - Won(MoneyType.KeysCurrency));
        Dialog!.OnCloseClick();
        game.Frames(2);
        Assert.Null(Dialog);
        Assert.Null(game.World.Find<CaseCameraController>());

        int Won(MoneyType type) => CaseDraw.Last is { Item.ItemType: DBItemType.Resource } last && last.Item.MoneyType == type ? last.Entry.count : 0;
    }

    [Fact]
    public void A_thing_is_seen_from_near_and_its_neighbours_after_it()
    {
        new CaseOpeningData(RareCase).Show();
        game.Frames(60);
        var cards = game.World.FindAll<CaseListItem>();
        cards[0].OnClick();
        game.Frames(30);
        var near = (CaseInspectDialog)App.Instance.Get<DialogsService>()!.GetOpenedDialogByName(ViewName.CaseInspectDialog)!;
        Assert.Equal((false, true, false), (near.prevItemButton!.IsActive, near.nextItemButton!.IsActive, Dialog!.caseOpeningInfo!.IsActive));
        for (var step = 1; step < cards.Count; step++)
            near.OnGoToNextItem();
        Assert.Equal((true, false), (near.prevItemButton.IsActive, near.nextItemButton.IsActive));
        near.OnClose();
        game.Frames(30);
        Assert.True(Dialog.caseOpeningInfo.IsActive);
        Assert.Null(game.World.Find<OrbitCameraController>());

        // A party's screen takes the dialog's place.
        App.Instance.Dispatch(NotificationType.ShowView, ShowViewNotificationParams.Get(ViewName.TeamLobbyScreen));
        game.Frames(5);
        Assert.Null(Dialog);
    }

    [Fact]
    public void Without_the_money_nothing_opens_and_nothing_is_taken()
    {
        game.Data.AddCurrency(Item.MoneyType, Item.cost - 1);
        new CaseOpeningData(RareCase).Show();
        game.Frames(60);
        Click();
        game.Frames(60);
        Assert.Equal((Item.cost - 1, null), (game.Data.KeysCurrency, CaseDraw.Last));
        // The player has left the case by the time that the missing money comes.
        Dialog!.OnCloseClick();
        game.Frames(5);
        game.Data.AddCurrency(Item.MoneyType, 1);
        game.Frames(60);
        Assert.Equal((Item.cost, null), (game.Data.KeysCurrency, CaseDraw.Last));
    }

    [Theory]
    [InlineData(0)]
    [InlineData(1)]
    [InlineData(40)]
    [InlineData(150)]
    public void A_program_stopped_at_any_moment_has_paid_and_received(int frames)
    {
        game.Data.AddCurrency(Item.MoneyType, Item.cost);
        new CaseOpeningData(RareCase).Show();
        game.Frames(60);
        Click();
        var (keys, things) = (game.Data.KeysCurrency, CountThings());
        game.Frames(frames);
        using var next = new PlayerGame(game.Kill());
        next.Frames(1);
        Assert.Equal((0, keys, things), (CaseDraw.Last is null ? 0 : 1, next.Data.KeysCurrency, CountThings()));
    }

    [Theory]
    [InlineData(10, 5, 30)]
    [InlineData(10, 2, 10)]
    [InlineData(0, 0, 6)]
    public void The_strip_stops_with_the_target_under_the_mark(int least, int target, int cards)
    {
        using var view = new ViewWorld();
        var strip = Canvas.Make("Strip").Owner.Add<ListRoulette>();
        (strip.itemWidth, strip.itemSpace, strip.startSpeed) = (300, 20, 9000);
        for (var i = 0; i < cards; i++)
            strip.items.Add(view.World.Content.Load<SceneObject>("Ui/Number")!.Copy(strip.Transform));
        SceneObject? stopped = null;
        strip.OnAnimationComplete = card => stopped = card;
        strip.StartRoutine(strip.ScrollToItemAnimation(least, target, new Curve(new Vector3(0, 1, 0))));
        view.Frames(600);
        Assert.Same(strip.items[target], stopped);
        Assert.InRange(MathF.Abs(stopped!.Transform.LocalPosition.X), 300 * 0.05f - 6, 300 * 0.4f + 6);
    }

    [Fact]
    public void Each_way_to_open_a_case_arrives_as_it_was_sent()
    {
        Assert.Equal(new CaseOpeningData(4), CaseOpeningData.Read(4));
        Assert.Equal(new CaseOpeningData(4) { ShowsUnlock = false }, CaseOpeningData.Read(new object[] { 4, false }));
        var preview = CaseOpeningData.PreviewOfSeason(4, 3);
        Assert.Equal(preview, CaseOpeningData.Read(preview.Write()));
        var reward = CaseOpeningData.OfSeason(CaseDraw.Settle(DBManager.chestTable.GetRecordById<ChestRecord>(RareCase)!, game.World.Content.Load<IapProductsSettings>("Settings/IapProductsSettings")!));
        Assert.Equal(reward, CaseOpeningData.Read(reward.Write()));
    }

    private static int CountThings() => UserDBManager.userInventory.Sum(static item => item.itemCount) + UserDBManager.user.Current.softCurrency + UserDBManager.user.Current.goldCurrency;

    private void Click() => game.World.Find<CaseUnlock>()?.OnUnlockClick();
}
