/*
 * Plays the arsenal and the dialogs around it in a running game: buying, equipping, upgrading,
 * repairing, and where the lists scroll to. xUnit builds the class anew for each test, so the
 * constructor prepares a fresh PlayerGame and Dispose ends it. A test usually sets the balance
 * with Pay, gets a card from Open, presses its buttons with Click, and then compares the user's
 * record with what the card shows. The views need frames to build their lists and to react, which
 * is why the helpers and the tests let some pass between steps. The game itself is reached through
 * the static App, DBManager and UserDBManager.
 */
using Sixfold.Engine;
using Sixfold.Game.Arsenal;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Economy;
using Sixfold.Game.Match;
using Sixfold.Game.Players;
using Sixfold.Game.Tests.Core;
using Sixfold.Game.Tests.Profiles;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Tests.Arsenal;

public sealed class ArsenalTests : IDisposable
{
    private readonly PlayerGame game = new();

    public ArsenalTests()
    {
        game.GiveFirstItems();
        game.User.isMetaTutorialFinished = true;
        game.World.LayViews();
        game.Frames(10);
    }

    private static DialogsService Dialogs => App.Instance.Get<DialogsService>()!;

    private UserRecord User => game.User;

    public void Dispose() => game.Dispose();

    [Fact]
    public void A_gun_is_paid_once_and_taken_along()
    {
        // One press both buys and equips: price + 5 leaves 5. The 36 in the slot is the id of the
        // weapon's record, while NewUnlockedItems holds ids of items.
        var card = Open(ViewName.ArsenalScreen, "MachineGuns", "Swift");
        var price = card.ItemRecord!.Cost;
        Pay(MoneyType.SoftCurrency, price + 5);
        Click(card, "Press");
        Assert.Equal((5, 36, "Equipped"), (User.softCurrency, User.GetIdWeaponUpgradeBySlot((int)WeaponClass.MachineGun), Read(card, "Price")));
        Assert.Equal([card.ItemRecord.id], User.NewUnlockedItems);

        // The row before the cards leaves the weapon at home, and the weapon's card offers it again.
        Click(game.World.Find<ArsenalUnequipWeaponItem>()!, "Offer");
        Assert.Equal((0, "Equip"), (User.GetIdWeaponUpgradeBySlot((int)WeaponClass.MachineGun), Read(card, "Price")));
        // The gun is owned by now, so this press only equips it. The balance has to stay at 5.
        Click(card, "Press");
        Assert.Equal((5, 36), (User.softCurrency, User.GetIdWeaponUpgradeBySlot((int)WeaponClass.MachineGun)));

        // What was seen is no longer new once the list is left.
        Click(game.World.Find<ArsenalWeaponsContent>()!, "Pistols");
        game.Frames(20);
        Assert.Empty(User.NewUnlockedItems);
    }

    [Fact]
    public void What_the_rank_or_the_purse_forbids_changes_nothing()
    {
        // A balance of 10 makes the purse the obstacle for the first card. The second gets
        // 100,000, so that only its rank can be the reason for the refusal.
        Pay(MoneyType.SoftCurrency, 10);
        var swift = Open(ViewName.ArsenalScreen, "MachineGuns", "Swift");
        var alerts = new List<string?>();
        // The alerts are gathered as they are sent, so the test needn't look for the dialog that
        // shows them.
        App.Instance.Subscribe(NotificationType.ShowAlert, (_, sent) => alerts.Add((sent as ShowAlertNotificationParams)?.Body));
        Click(swift, "Press");
        Assert.False(UserDBManager.userInventory.HasItem(swift.ItemRecord!.id));

        var locked = game.World.FindAll<ArsenalWeaponItem>().First(card => card.ItemRecord!.requiredRank > User.playerRank);
        Pay(MoneyType.SoftCurrency, 100_000);
        Click(locked, "Press");
        Assert.False(UserDBManager.userInventory.HasItem(locked.ItemRecord!.id));
        Assert.Contains($"Needs rank {locked.ItemRecord.requiredRank}.", alerts);
        Assert.True(locked.Owner.FindDeep("Locked")!.IsActive);
        Assert.Equal(100_000, User.softCurrency);
    }

    [Fact]
    public void Only_a_purchase_is_told_with_a_picture()
    {
        Pay(MoneyType.SoftCurrency, 100_000);
        var swift = Open(ViewName.ArsenalScreen, "MachineGuns", "Swift");
        Click(swift, "Press");
        game.Frames(3);
        var bought = (AlertDialog)Dialogs.GetOpenedDialogByName(ViewName.AlertDialog)!;
        Assert.True(bought.Owner.FindDeep("PictureLight")!.IsActive);
        Assert.Same(ItemPictures.Icon(swift.ItemRecord!), bought.Owner.FindDeep("Picture")!.Get<Image>()!.Sprite);
        // The notice of the purchase is confirmed and given time to go. Otherwise the search by
        // name below could find it again instead of the refusal.
        bought.OnPositiveClick();
        game.Frames(60);

        Click(game.World.FindAll<ArsenalWeaponItem>().First(card => card.ItemRecord!.requiredRank > User.playerRank), "Press");
        game.Frames(3);
        Assert.False(((AlertDialog)Dialogs.GetOpenedDialogByName(ViewName.AlertDialog)!).Owner.FindDeep("PictureLight")!.IsActive);
    }

    [Fact]
    public void What_comes_later_keeps_its_place_and_its_secret()
    {
        // The record is hidden before the screen opens, so that the card is made from a hidden
        // item.
        var later = DBManager.itemTable.First(item => item.name == "Plover");
        later.isHidden = true;
        var card = Open(ViewName.ArsenalScreen, "MachineGuns", "Plover");
        Assert.Equal((false, true), (card.Owner.FindDeep("Thing")!.IsActive, card.Owner.FindDeep("Later")!.IsActive));
        card.OnInspectClick();
        game.Frames(3);
        Assert.Null(Dialogs.GetOpenedDialogByName(ViewName.InspectDialog));
    }

    [Fact]
    public void The_class_that_was_chosen_last_is_the_only_one_listed()
    {
        Open(ViewName.ArsenalScreen, "MachineGuns", "Swift");
        var page = game.World.Find<ArsenalWeaponsContent>()!;
        // Ten frames pass for each tab, three in Click and seven here, far fewer than the 40 that
        // Open waits for a list. Each class is thus left while its cards may still be on their
        // way, and none of them may turn up among the shotguns.
        foreach (var tab in (string[])["Pistols", "SniperRifles", "Knives", "Shotguns"])
        {
            Click(page, tab);
            game.Frames(7);
        }
        // A list that was left while it was being made is continued later.
        page.Owner.SetActive(false);
        game.Frames(5);
        page.Owner.SetActive(true);
        game.Frames(60);
        // Both sides are sorted, so the order of the cards doesn't matter, but a missing, doubled
        // or foreign card fails the test.
        var expected = DBManager.weaponTable.GetRecordsByWeaponClass(WeaponClass.Shotgun).Select(weapon => weapon.weaponName).Order();
        Assert.Equal(expected, game.World.FindAll<ArsenalItem>().Select(card => card.ItemRecord!.name).Order());
    }

    [Fact]
    public void A_list_opens_where_something_new_of_the_players_stands()
    {
        // All three are marked as new, but they differ: the first is owned and worn, the second
        // isn't owned, and the third is owned and not worn. The list has to open at the third.
        var (first, forSale, won) = (ItemOf("Swift"), ItemOf("Osprey"), ItemOf("Plover"));
        Belongings.Give(first, 1);
        Equipment.Wear(first, App.Instance.Get<INetService>()!);
        Belongings.Give(won, 1);
        User.NewUnlockedItems = [first.id, forSale.id, won.id];
        Assert.Equal(ArsenalItem.VisiblityType.Fully, Open(ViewName.ArsenalScreen, "MachineGuns", "Plover").CurrentVisiblityType);
        // The player hasn't seen cards that appeared while the list was still being made.
        Click(game.World.Find<ArsenalWeaponsContent>()!, "Pistols");
        game.Frames(20);
        Assert.Contains(first.id, User.NewUnlockedItems);
        Assert.DoesNotContain(won.id, User.NewUnlockedItems);

        static ItemRecord ItemOf(string name) => DBManager.itemTable.First(item => item.name == name);
    }

    [Fact]
    public void Levels_are_bought_in_order_and_worn_at_once()
    {
        // The rows stand for the levels of the item, with the item itself as row 0. Row 3 is tried
        // first and must be refused, because rows 1 and 2 aren't bought yet. Row 1 is then pressed
        // twice, and the second press may cost nothing.
        Pay(MoneyType.SoftCurrency, 100_000);
        foreach (var (name, isWeapon) in ((string, bool)[])[("Ember", true), ("Ridge helmet", false)])
        {
            var item = DBManager.itemTable.First(one => one.name == name);
            if (!UserDBManager.userInventory.HasItem(item.id))
                Belongings.Give(item, 1);
            User.playerRank = 3;
            Send(NotificationType.ShowView, ShowViewNotificationParams.Get(ViewName.UpgradeDialog, ViewCreationOptions.NoShroud, item.id));
            game.Frames(5);
            var rows = game.World.FindAll<ItemUpgradeItem>().ToList();
            rows[3].OnBuyUpgrade();
            Assert.False(rows[3].Owner.FindDeep("LevelBuy")!.IsActive);
            rows[1].OnBuyUpgrade();
            rows[1].OnBuyUpgrade();
            rows[2].OnBuyUpgrade();
            Assert.Equal([true, true, true, false], ItemLevels.Of(item.id)!.All.Take(4).Select(level => UserDBManager.userInventory.HasItem(level.Item.id)));
            // The two items are worn in different places: the weapon is looked up in the first
            // grenade slot, the helmet in the armour slot of the head.
            Assert.Equal(isWeapon ? 202 : 1, isWeapon ? User.GetIdWeaponGrenadeBySlot(0) : User.GetIdArmorBySlot((int)ArmorClass.Head));
            // The dialog is closed at once, so that the next round doesn't find the rows of this
            // item among its own.
            Send(NotificationType.CloseView, CloseViewNotificationParams.Get(ViewName.UpgradeDialog, instant: true));
            game.Frames(3);
        }
        // 60 and 90 are the prices of one item's two levels, and those of the other are read from
        // item 501, whose first entry is skipped. A level that was charged twice would show in the
        // balance.
        var levels = (int[])[60, 90, .. ItemLevels.Of(501)!.All.Skip(1).Take(2).Select(level => level.Item.Cost)];
        Assert.Equal(100_000 - levels.Sum(), User.softCurrency);
    }

    [Fact]
    public void The_list_returns_to_the_gun_whose_level_was_bought()
    {
        Pay(MoneyType.SoftCurrency, 100_000);
        User.playerRank = 10;
        Belongings.Give(DBManager.itemTable.First(static item => item.name == "Osprey"), 1);
        // Nothing is left marked as new, so a new item can't be what draws the list to the Osprey
        // in the end.
        User.NewUnlockedItems = [];
        Open(ViewName.ArsenalScreen, "MachineGuns", "Swift").OnInspectClick();
        game.Frames(5);
        var dialog = game.World.Find<InspectDialog>()!;
        // Steps to the last item, which has to be the Osprey for the check below. No frame passes
        // in the loop, so it ends only because the button is updated within the call.
        while (dialog.nextItemButton!.IsActive)
            dialog.OnGoToNextItem();
        dialog.OnUpgradeClick();
        game.Frames(5);
        game.World.FindAll<ItemUpgradeItem>().ElementAt(1).OnBuyUpgrade();
        game.World.Find<ItemUpgradeDialog>()!.OnBackClick();
        game.Frames(5);
        game.World.Find<InspectDialog>()!.OnBackClick();
        game.Frames(60);
        Assert.Equal(ArsenalItem.VisiblityType.Fully, game.World.FindAll<ArsenalItem>().Single(static card => card.ItemRecord?.Weapon?.weaponName == "Osprey").CurrentVisiblityType);
    }

    [Fact]
    public void A_list_begins_at_its_start_though_the_last_one_still_glided()
    {
        var last = Open(ViewName.ArsenalScreen, "AssaultRifles", "Condor");
        var page = game.World.Find<ArsenalWeaponsContent>()!;
        // Starts a glide towards the last card and lets it run for a single frame. If it went on
        // after the change of class, it would pull the pistols away from their start.
        page.scrollrect!.Reveal((RectTransform)last.Transform);
        game.Frames(1);
        Click(page, "Pistols");
        game.Frames(60);
        Assert.Equal(0, page.scrollrect.NormalizedPosition.X);
    }

    [Fact]
    public void A_skill_is_learnt_for_good()
    {
        // The level costs 250, which leaves 4750.
        Pay(MoneyType.SoftCurrency, 5000);
        Dialogs.CreateDialog(ViewName.SkillsScreen);
        game.Frames(20);
        var row = game.World.FindAll<SkillsScreenItem>().Last();
        row.OnBuyButtonClick();
        // The next level needs a higher rank, but a second click comes as fast as the first.
        Assert.Equal((4750, 2f), (User.softCurrency, game.World.Content.Load<PlayerSkillsSettings>("Settings/PlayerSkillsSettings")!.PlayerHealthPercent));
        Assert.Contains("boughtLevel", User.boughtSkills);
        Assert.True(row.Owner.FindDeep("TooEarly")!.IsActive);
    }

    [Fact]
    public void Worn_armour_is_mended_for_what_is_missing()
    {
        Pay(MoneyType.SoftCurrency, 100);
        Belongings.Give(DBManager.itemTable.GetRecordById<ItemRecord>(503)!, 1);
        // The wear is set before the screen opens, so that the card is made with it. Seven missing
        // points cost 7, so 100 becomes 93, and the second press finds nothing left to mend.
        UserDBManager.userItemsDurabilitiesTable.TryRemoveDurability(503, 7, isReplace: false);
        var card = (ArsenalArmorItem)Open(ViewName.ArsenalScreen, "Bodies", "Ridge vest", "ArmorTab/PagePress");
        Assert.Equal("7 Repair", Read(card, "RepairPrice"));
        card.OnRepairClick();
        card.OnRepairClick();
        Assert.Equal((93, 120), (User.softCurrency, UserDBManager.userItemsDurabilitiesTable.GetRecordByItemId(503)!.currentDurability));
        Assert.False(card.Owner.FindDeep("Repair")!.IsActive);
    }

    [Fact]
    public void Charges_are_bought_by_number()
    {
        Pay(MoneyType.SoftCurrency, 50);
        Send(NotificationType.ShowView, ShowViewNotificationParams.Get(ViewName.BuyItemsDialog, data: 611));
        game.Frames(20);
        var panel = game.World.Find<BuyItemsPanel>()!;
        panel.RemoveItem();
        panel.AddItem();
        panel.AddItem();
        // Three charges cost 45, so 15 each. Of the 50, 5 remain, too little for another three:
        // the button changes its picture, and the second purchase changes neither balance nor
        // count.
        Assert.Equal(("3", "45"), (Read(panel, "Count"), Read(panel, "Cost")));
        var before = UserDBManager.userInventory.GetItemCount(611);
        panel.OnBuyItemsClick();
        // Closing the notice by Escape doesn't close the panel.
        Assert.Equal(($"x{before + 3}", panel.notEnoughSprite), (panel.haveCountText!.Text, panel.buttonImage!.Sprite));
        panel.OnBuyItemsClick();
        Assert.Equal((5, before + 3), (User.softCurrency, UserDBManager.userInventory.GetItemCount(611)));
    }

    [Theory]
    [InlineData("Costumes")]
    [InlineData("Shotguns")]
    public void Whoever_wears_nothing_of_a_class_sees_so_at_first(string tab)
    {
        var screen = (BaseViewController)Dialogs.CreateDialog(ViewName.ArsenalScreen);
        game.Frames(30);
        // The costumes lie on another page, which has to be opened first. The player begins with
        // something to take off among the shotguns, so that slot is emptied instead.
        if (tab == "Costumes")
            screen.Owner.FindDeep("ClothesTab")!.FindDeep("PagePress")!.Get<Button>()!.OnClick.Invoke();
        else
            Equipment.EmptyWeapon(WeaponClass.Shotgun, App.Instance.Get<INetService>()!);
        Click(screen, tab);
        game.Frames(60);
        // The screen holds several pages of this kind, and only the one on show counts. Its first
        // child mustn't be the block of a rank, and the list must stand at its start.
        var page = game.World.FindAll<ArsenalContent>().Single(static page => page.Owner.IsActiveInHierarchy);
        Assert.Equal((true, 0), (page.content!.GetChild(0).Get<ArsenalRankContainerItem>() is null, page.scrollrect!.NormalizedPosition.X));
    }

    private static void Send(NotificationType type, NotificationParams? sent = null) => App.Instance.Dispatch(type, sent);

    /// <summary>
    /// Sets the balance rather than adding to it: the difference is added, and may be negative.
    /// With 40 in the purse, a balance of 10 adds -30.
    /// </summary>
    private static void Pay(MoneyType type, int balance) => UserDBManager.user.AddCurrency(type, balance - UserDBManager.user.GetResourceCountByType(type), true);

    private static string Read(Component on, string label) => on.Owner.FindDeep(label)!.Get<Label>()!.Text;

    /// <summary>
    /// Calls the button's handlers directly, without a pointer, so it doesn't tell whether a player
    /// could reach the button. A name that isn't found throws.
    /// </summary>
    private void Click(Component on, string button)
    {
        on.Owner.FindDeep(button)!.Get<Button>()!.OnClick.Invoke();
        game.Frames(3);
    }

    /// <summary>The card of an item, once the list that holds it is there.</summary>
    private ArsenalItem Open(ViewName view, string tab, string item, string? page = null)
    {
        var screen = (BaseViewController)Dialogs.CreateDialog(view);
        game.Frames(30);
        if (page is not null)
        {
            // The page is given as "tab/button", because the same button name occurs under several
            // tabs. The tab is found first, and the button is then searched only within it.
            screen.Owner.FindDeep(page.Split('/')[0])!.FindDeep(page.Split('/')[1])!.Get<Button>()!.OnClick.Invoke();
            game.Frames(30);
        }
        Click(screen, tab);
        game.Frames(40);
        // Single makes the test fail if the list has no card of that name, or more than one.
        return game.World.FindAll<ArsenalItem>().Single(card => card.ItemRecord?.name == item);
    }
}
