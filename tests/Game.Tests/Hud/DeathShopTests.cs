using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Economy;
using Sixfold.Game.Hud;
using Sixfold.Game.Players;
using Sixfold.Game.Services;
using Sixfold.Game.Tests.Core;
using Sixfold.Game.Tests.Profiles;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Tests.Hud;

/// <summary>What is sold between two lives.</summary>
public sealed class DeathShopTests : IDisposable
{
    private readonly PlayerGame game = new();
    private readonly KillDialog screen;

    public DeathShopTests()
    {
        game.GiveFirstItems();
        ((LocalStore)Platforms.Store).Confirm = (_, answer) => answer(null);
        game.World.LayViews();
        var store = App.Instance.Get<StoreService>()!;
        game.Until(() => store.GetProductInfo("medkits_50").Available);
        var ground = Canvas.Make("Screen").Transform;
        screen = game.World.Content.Load<SceneObject>("Ui/Match/Hud/Death")!.Copy(ground).Get<KillDialog>()!;
    }

    public void Dispose() => game.Dispose();

    [Fact]
    public void The_shop_gives_its_visitor_time_and_sells_charges()
    {
        Open();
        game.Frames(50);
        screen.ShowIngameShop();
        game.Frames(20);
        var charge = Belongings.ChargesOf(DBManager.itemTable.First(static item => item.name == "Ember"))!.id;
        var grenades = UserDBManager.userInventory.GetItemCount(charge);
        game.Data.AddCurrency(MoneyType.SoftCurrency, 100);
        screen.customize_panel!.Owner.FindDeep("MatchGrenadeCard")!.FindDeep("Press")!.Get<Button>()!.OnClick.Invoke();
        Assert.Equal(grenades + 1, UserDBManager.userInventory.GetItemCount(charge));
        // The countdown is over by now, and the key for the next life is meant for nothing here.
        game.Frames(200);
        game.World.Module<InputModule>().Played.Strike(Key.Space);
        game.Frames(450);
        Assert.True(screen.Owner.IsActive && screen.customize_panel.IsShopOpen);
        game.Frames(300);
        Assert.False(screen.Owner.IsActive || screen.customize_panel.IsShopOpen);
    }

    [Fact]
    public void Nobody_comes_back_behind_the_window_in_which_he_pays()
    {
        Open();
        LeavePanel.Show();
        game.Frames(900);
        Assert.True(screen.Owner.IsActive);
        game.World.Find<LeavePanel>()!.OnStayClick();
        game.Until(() => !screen.Owner.IsActive);
    }

    [Fact]
    public void The_answer_to_a_report_gives_way_to_the_next_life()
    {
        Open();
        var views = App.Instance.Get<DialogsService>()!;
        var widget = (PlayerReactionWidget)views.CreateDialog(ViewName.PlayerReactionWidget);
        game.Frames(30);
        widget.OnReportClick();
        game.Frames(30);
        Assert.True(views.IsAnyOpen(static view => view is AlertDialog));
        game.Until(() => !screen.Owner.IsActive);
        game.Frames(2);
        Assert.False(views.IsAnyOpen(static view => view is AlertDialog or PlayerReactionWidget));
    }

    /// <summary>Whoever has a hand on the keys keeps it open, and couldn't fight behind it.</summary>
    [Fact]
    public void What_was_bought_gives_way_to_the_next_life()
    {
        Open();
        screen.Owner.FindDeep("Medkits")!.Get<Button>()!.OnClick.Invoke();
        game.Frames(10);
        var views = App.Instance.Get<DialogsService>()!;
        Assert.True(views.IsAnyOpen(static view => view is ConfirmationDialog));
        game.World.Module<InputModule>().Played.Down(Key.W);
        game.Until(() => screen._respawnButton!.Owner.IsActive);
        game.World.Module<InputModule>().Played.Strike(Key.Space);
        game.Frames(5);
        Assert.False(screen.Owner.IsActive || views.IsAnyOpen(static view => view is ConfirmationDialog));
    }

    [Fact]
    public void A_gun_is_offered_until_the_player_has_them_all()
    {
        var guns = new HashSet<int>();
        for (var death = 0; ; death++)
        {
            Open();
            game.Frames(3);
            if (screen.Owner.FindDeep("GunOffer") is not { } offer)
                break;
            Assert.True(guns.Add(offer.Get<Game.Arsenal.ArsenalWeaponItem>()!.ItemRecord!.id));
            offer.FindDeep("GunPress")!.Get<Button>()!.OnClick.Invoke();
            game.Until(() => !offer.Exists());
            screen.Close();
        }
        Assert.Equal(4, guns.Count);
        Assert.All(guns, static gun => Assert.True(UserDBManager.userInventory.HasItem(gun)));
    }

    private void Open() => screen.Open(PlayerDeathParams.Get(new SceneObject("Player"), null, 0));
}
