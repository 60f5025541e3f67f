/*
 * Opens the inspection of a weapon in the lobby and tries what can be done from there: charms,
 * paints, crosshairs, reticles, counters, levels and the shooting range. The constructor loads the
 * lobby and waits until its character is ready, since the inspection shows the weapon in his
 * hands. Inspect opens the dialog for a weapon, Customise opens its panel, and Click presses a
 * button within it. Many tests compare two things: what is shown while something is tried on, and
 * what the user's records keep. Payments in the store wait in a field until a test lets them
 * through.
 */
using System.Numerics;
using Sixfold.Engine;
using Sixfold.Game.Arsenal;
using Sixfold.Game.Combat;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Economy;
using Sixfold.Game.Lobby;
using Sixfold.Game.Players;
using Sixfold.Game.Services;
using Sixfold.Game.Tests.Core;
using Sixfold.Game.Tests.Profiles;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Tests.Arsenal;

/// <summary>The lobby with the inspection open, and the panels below it.</summary>
public sealed class InspectionTests : IDisposable
{
    /// <summary>
    /// These are ids of the weapon table. Items have ids of their own, so Inspect looks up the
    /// item's id before it opens the dialog.
    /// </summary>
    private const int Kestrel = 15, Wren = 21;

    private readonly PlayerGame game = new();

    /// <summary>
    /// The store's question is not answered at once: the answer is kept in till, and the payment
    /// goes through when a test calls it. The scene has to be loaded and its character ready before
    /// the first inspection, hence the wait at the end.
    /// </summary>
    public InspectionTests()
    {
        ((LocalStore)Platforms.Store).Confirm = (_, answer) => till = () => answer(null);
        game.GiveFirstItems();
        game.User.isMetaTutorialFinished = game.User.isBattleTutorialFinished = true;
        game.User.playerRank = 5;
        game.World.LayViews();
        game.World.LoadScene("Lobby");
        game.Until(() => LobbyCharacterModelView.Instance is { IsInited: true });
        game.Frames(30);
    }

    /// <summary>Lets the customer pay.</summary>
    private Action? till;

    /// <summary>
    /// Looked up at each use, so it shows what the record holds at that moment.
    /// </summary>
    private static UserWeaponRecord Own => UserDBManager.userWeapons.GetRecordByWeaponId(Kestrel)!;

    /// <summary>
    /// What hangs on the weapon in the character's hands, found as the first child of its "Charm",
    /// or null if nothing hangs there. This is the picture that the player sees, and it can differ
    /// from the charm in the record while one is tried on.
    /// </summary>
    private SceneObject? Pendant => game.World.Find<LobbyPlayerInspect>()!.Get<Inventory>()!.Held!.firstPersonObject!.FindDeep("Charm")!.Transform.Children.FirstOrDefault()?.Owner;

    public void Dispose() => game.Dispose();

    [Fact]
    public void A_charm_is_tried_on_dropped_bought_and_changed_back()
    {
        var dialog = Inspect(Kestrel);
        // The balance is set to the exact price, so one purchase leaves 0. The price belongs to
        // item 304, while the weapon's record names the same charm by its own id, 4.
        var (usual, price) = (Own.charmId, DBManager.itemTable.GetRecordById<ItemRecord>(304)!.Cost);
        Pay(price);
        var panel = Customise(dialog);
        Click(panel, "CharmTab/TabPress");
        game.Frames(30);
        Assert.False(panel.applyAccesButton!.Owner.IsActive);
        Click(panel, "Die");
        game.Frames(5);
        Assert.Equal("Die", Pendant!.Name);
        // Closing the panel without applying must bring back the old charm, on the model as in the
        // record, and cost nothing.
        panel.Close();
        game.Frames(20);
        Assert.Equal(("Facet", usual, price), (Pendant!.Name, Own.charmId, game.User.softCurrency));

        panel = Customise(dialog);
        Click(panel, "CharmTab/TabPress");
        game.Frames(30);
        Click(panel, "Die");
        // Applied twice in a row: the second call must neither charge again nor take the charm
        // off.
        panel.ApplyAccessories();
        panel.ApplyAccessories();
        Assert.Equal((4, 0), (Own.charmId, game.User.softCurrency));
        // What the weapon came with costs nothing.
        Click(panel, "Facet");
        Assert.True(panel.equipObject!.IsActive && panel.applyAccesButton!.Owner.IsActive);
        panel.ApplyAccessories();
        Assert.Equal(usual, Own.charmId);
    }

    /// <summary>A friend's invitation is accepted in a notice that lies over every screen.</summary>
    [Fact]
    public void Whoever_is_called_away_from_the_levels_of_a_gun_finds_the_menu_again()
    {
        Assert.NotNull(game.World.Find<MainMenuWidget>());
        Inspect(Kestrel).OnUpgradeClick();
        game.Frames(30);
        Assert.Null(game.World.Find<MainMenuWidget>());
        // The way back leads to the gun first.
        game.World.Find<ItemUpgradeDialog>()!.OnBackClick();
        game.Frames(30);
        game.World.Find<InspectDialog>()!.OnUpgradeClick();
        game.Frames(30);
        App.Instance.Dispatch(NotificationType.ClickMainMenuTab);
        game.Frames(30);
        Assert.Null(game.World.Find<ItemUpgradeDialog>());
        Assert.NotNull(game.World.Find<MainMenuWidget>());
    }

    /// <summary>Its stage sleeps until somebody needs it.</summary>
    [Fact]
    public void A_gun_of_a_case_is_seen_from_near_before_the_arsenal_was_ever_open()
    {
        const int PremiumCase = 6;
        new CaseOpeningData(PremiumCase).Show();
        game.Frames(60);
        var heron = DBManager.itemTable.First(static item => item.name == "Heron").id;
        // Cards without a chestItem compare as null and are passed over.
        game.World.FindAll<CaseListItem>().First(card => card.chestItem?.itemId == heron).OnClick();
        game.Frames(30);
        Assert.False(game.World.Find<CaseOpeningDialog>()!.caseOpeningInfo!.IsActive);
    }

    [Fact]
    public void A_paint_shows_while_it_is_tried_on_and_stays_once_it_is_bought()
    {
        var dialog = Inspect(Kestrel);
        game.Frames(30);
        // The paint costs exactly 350, so the balance is 0 once it is applied.
        Pay(350);
        var plain = Colour();
        var tile = game.World.FindAll<WeaponSkinItem>().Single(one => one.Owner.Name == "Regatta");
        tile.OnSelectItem();
        // The material on the model changes at once, but the record keeps its old paint until
        // ApplyWeaponSkin.
        Assert.NotSame(plain, Colour());
        Assert.NotEqual(tile.GetSkinId, Own.skinId);
        dialog.customizePanel!.ApplyWeaponSkin();
        Assert.Equal((tile.GetSkinId, 0, true), (Own.skinId, game.User.softCurrency, tile.IsEquiped));
        var first = game.World.FindAll<WeaponSkinItem>()[0];
        Assert.False(first.IsEquiped);
        first.OnSelectItem();
        // Compares references, so the very same material has to be back, not one that looks alike.
        Assert.Same(plain, Colour());

        // A paint that was won in a case can be used without the rank that it otherwise needs.
        var won = game.World.FindAll<WeaponSkinItem>().Single(static one => one.Owner.Name == "Borealis");
        won.OnSelectItem();
        Assert.False(dialog.customizePanel.applySkinButton!.Owner.IsActive);
        Belongings.Give(DBManager.weaponSkinsTable.GetRecordById<WeaponSkinRecord>(won.GetSkinId)!.item!, 1);
        // The other paint is chosen in between, so that choosing the won one again makes the panel
        // look at what the player owns by now. The purse is empty, so only the won item can open
        // the button.
        first.OnSelectItem();
        won.OnSelectItem();
        dialog.customizePanel.applySkinButton.OnClick.Invoke();
        Assert.Equal(won.GetSkinId, Own.skinId);
        // Builds the tiles again, so that the heading above the paint is written with the paint
        // owned.
        dialog.customizePanel.LoadWeaponSkinItems();
        var block = game.World.FindAll<WeaponSkinRankItem>().Single(static one => one.Owner.GetAllInChildren<WeaponSkinItem>().Exists(static tile => tile.Owner.Name == "Borealis"));
        Assert.DoesNotContain("Needs", block.rankName!.Text, StringComparison.Ordinal);
    }

    [Fact]
    public void Paints_of_a_gun_open_as_soon_as_it_is_bought()
    {
        const int Swift = 36;
        var dialog = Inspect(Swift);
        game.Frames(30);
        Assert.All(game.World.FindAll<WeaponSkinItem>(), static tile => Assert.True(tile.locker!.IsActive));
        var plain = Colour();
        // A locked paint can still be tried on; the lock only keeps it from being used.
        game.World.FindAll<WeaponSkinItem>()[1].OnSelectItem();
        Assert.NotSame(plain, Colour());
        Pay(100_000);
        dialog.OnBuyEquipClick();
        game.Frames(5);
        // A paint that was tried on isn't bought with it.
        Assert.Same(plain, Colour());
        Assert.All(game.World.FindAll<WeaponSkinItem>(), static tile => Assert.False(tile.locker!.IsActive));
        Assert.True(game.World.FindAll<WeaponSkinItem>()[0].IsEquiped);
    }

    [Theory]
    [InlineData("Kestrel", true)]
    [InlineData("Harrier", true)]
    [InlineData("Albatross", true)]
    [InlineData("MP5", false)]
    public void Whoever_looks_through_a_sight_chooses_what_he_sees_in_it(string gun, bool hasReticle)
    {
        // The weapon is given first, so that the inspection is that of an owned gun, whatever the
        // player began with.
        var weapon = DBManager.weaponTable.GetRecordByWeaponName(gun)!;
        Belongings.Give(weapon.item!, 1);
        var panel = Customise(Inspect(weapon.id));
        Assert.Equal(hasReticle, panel.reticleButton!.IsActive);
        // Without a reticle there is no tab to press, so the test ends here for such a gun.
        if (!hasReticle)
            return;
        Click(panel, "ReticleTab/TabPress");
        game.Frames(30);
        Click(panel, "Halo");
        game.Frames(20);
        var held = game.World.Find<LobbyPlayerInspect>()!.Get<Inventory>()!.Held!.firstPersonObject!.Get<FirstPersonShootableWeaponProperties>()!;
        Assert.EndsWith("Halo", held.Reticle!.Path, StringComparison.Ordinal);
        var scope = game.World.Find<FullScreenItemUIMonitor>()!;
        // From X4 upwards the sight fills the screen, and the monitor must draw the chosen
        // reticle. Below that the monitor stays off and holds no picture, and the reticle is only
        // on the weapon itself.
        Assert.Equal((weapon.WeaponAim >= WeaponAimType.X4, weapon.WeaponAim >= WeaponAimType.X4 ? held.Reticle : null), (scope.scope!.IsActive, scope.reticle!.Picture));
    }

    [Fact]
    public void A_crosshair_is_shown_once_it_is_bought()
    {
        Pay(100_000);
        var panel = Customise(Inspect(Kestrel));
        Click(panel, "Ring");
        panel.ApplyAccessories();
        // The notice of the purchase draws the crosshair itself in place of the usual picture, so
        // that one has to be hidden.
        game.Frames(3);
        var shown = game.World.Find<AlertDialog>()!.Owner;
        Assert.Same(game.World.Content.Load<CrosshairData>("WeaponsAccessories/Crosshairs/Ring"), shown.GetInChildren<CrosshairInspect>()!.data);
        Assert.False(shown.FindDeep("Picture")!.IsActive);
    }

    /// <summary>The targets of the range move on behind it.</summary>
    [Fact]
    public void A_crosshair_keeps_its_colour_while_it_is_chosen()
    {
        // Automatic fire is on and the sights report a target in reach on every frame, yet
        // ClipCount must stay as it was.
        GameSettings.Instance.IsAutoFireEnabled = true;
        var panel = Customise(Inspect(Kestrel));
        var sights = game.World.Find<CrosshairsMonitor>()!;
        var gun = game.World.Find<LobbyPlayerInspect>()!.Get<Inventory>()!.Held!.Action!;
        var (colours, rounds) = (new HashSet<Color>(), gun.ClipCount);
        // The set keeps one entry per colour, so a single frame in another colour is enough to
        // fail the test.
        for (var i = 0; i < 600; i++)
        {
            game.Frames(1);
            Assert.True(sights.IsInReach);
            colours.Add(sights.crosshair!.GetAllInChildren<Image>()[^1].Color);
        }
        Assert.Single(colours);
        Assert.Equal(rounds, gun.ClipCount);
        panel.Close();
    }

    [Fact]
    public void The_name_is_that_of_the_gun_in_the_hands_and_not_of_a_paint_that_was_tried_before()
    {
        var dialog = Inspect(Kestrel);
        game.Frames(30);
        var plain = dialog.itemName!.Text;
        // While a paint is tried on, the dialog shows the paint's name. The view from the first
        // person shows the gun in the hands, which doesn't wear that paint, so the name has to
        // change back.
        game.World.FindAll<WeaponSkinItem>().Single(static one => one.Owner.Name == "Regatta").OnSelectItem();
        Assert.NotEqual(plain, dialog.itemName.Text);
        dialog.OnFirstPersonButtonClick();
        Assert.Equal(plain, dialog.itemName.Text);
    }

    [Fact]
    public void Signs_stay_in_their_places_when_one_is_explained()
    {
        var row = Inspect(Kestrel).skillManager!.skillsPlacement!;
        var signs = row.GetAllInChildren<SkillItem>();
        signs[0].ShowSkillInfo();
        game.Frames(5);
        // The lists are compared one by one and in order, so a sign that was moved among its
        // siblings, or made anew, fails the test.
        Assert.Equal(signs, row.GetAllInChildren<SkillItem>());
    }

    [Fact]
    public void A_counter_belongs_to_the_weapon_that_it_was_bought_for()
    {
        game.Data.WeaponsKills = new() { [Kestrel] = 7 };
        var dialog = Inspect(Kestrel);
        dialog.OnStatTrackClick();
        game.Frames(20);
        // The click only begins the purchase, which now waits in till. The panel changes to the
        // Wren before the payment goes through, so the counter reaches the right gun only if the
        // purchase remembers which weapon it was begun for.
        Tile("Amber counter").OnClick();
        game.Frames(5);
        // The player looks at another weapon before paying.
        dialog.statTrackPanel!.Open(DBManager.weaponTable.GetRecordById<WeaponRecord>(Wren)!.idItem);
        till!();
        game.Frames(10);
        Assert.Equal([822], Own.PurchasedStatTracksIDs);
        Assert.Equal((822, 0), (Own.equipStatTrackId, UserDBManager.userWeapons.GetRecordByWeaponId(Wren)!.equipStatTrackId));

        dialog.statTrackPanel.Open(DBManager.weaponTable.GetRecordById<WeaponRecord>(Kestrel)!.idItem);
        game.Frames(5);
        Assert.Equal("Equipped", Tile("Amber counter").priceText!.Text);
        Assert.False(Tile("Amber counter").equipButton!.IsActive);

        // Searches again at each call, so the checks read the tile that is there after the panel
        // was opened anew.
        StatTrackBuyItem Tile(string name) => game.World.FindAll<StatTrackBuyItem>().Single(one => one.Owner.Name == name);
    }

    [Fact]
    public void Steps_end_with_the_list_and_pass_over_what_comes_later()
    {
        // The middle one of three is hidden. From the Kestrel the next step must therefore lead
        // straight to the Goshawk, where the list ends.
        int[] list = [.. new[] { "Kestrel", "Harrier", "Goshawk" }.Select(name => DBManager.weaponTable.GetRecordByWeaponName(name)!.idItem)];
        DBManager.itemTable.GetRecordById<ItemRecord>(list[1])!.isHidden = true;
        var dialog = Inspect(Kestrel, list);
        Assert.Equal((false, true), (dialog.prevItemButton!.IsActive, dialog.nextItemButton!.IsActive));
        dialog.OnGoToNextItem();
        Assert.Equal(("Goshawk", true, false), (dialog.itemName!.Text, dialog.prevItemButton.IsActive, dialog.nextItemButton.IsActive));
        // A gun that the player doesn't own can be bought, but gets neither counter nor levels.
        Assert.Equal((true, false, false), (dialog.equipButton!.IsActive, dialog.statTrackButton!.Owner.IsActive, dialog.upgradeButton!.IsActive));
        // Called although the button is gone: at the end of the list the step must do nothing,
        // rather than leave the list or start over.
        dialog.OnGoToNextItem();
        Assert.Equal("Goshawk", dialog.itemName.Text);
    }

    [Fact]
    public void The_lobby_is_back_also_when_something_else_closes_the_inspection()
    {
        // The widgets are hidden beforehand, so the menu at the end can't simply be one that
        // stayed open.
        App.Instance.Dispatch(NotificationType.HideAllWidgets);
        Customise(Inspect(Kestrel));
        Assert.Equal("RangeView", Camera.Main!.Owner.Name);
        App.Instance.Dispatch(NotificationType.CloseAllScreens);
        game.Frames(5);
        Assert.Equal("LobbyView", Camera.Main!.Owner.Name);
        Assert.NotNull(game.World.Find<MainMenuWidget>());
        // The weapon that fires by itself may be inactive in the lobby, so it is searched for
        // among inactive objects too. It mustn't be left held back after the range.
        Assert.False(game.World.Find<AutoFireWeapon>(evenInactive: true)!.HoldsFire);
    }

    [Fact]
    public void His_arms_wear_the_sleeves_of_his_costume_until_he_takes_it_off()
    {
        // The same number as the Wren's, but here it is the id of a costume. Setting the slot to 0
        // takes the costume off.
        const int Beekeeper = 21;
        var plain = Sleeves();
        game.User.SetIdSkinBySlot(SkinClass.Costumes, Beekeeper);
        Assert.Equal("BeekeeperSleeves", Sleeves());
        game.User.SetIdSkinBySlot(SkinClass.Costumes, 0);
        Assert.Equal(plain, Sleeves());

        string Sleeves()
        {
            // Opens the inspection afresh and closes it after reading, so each call sees the
            // sleeves that go with the costume worn at that time.
            Customise(Inspect(Kestrel)).Close();
            var sleeves = game.World.Find<LobbyPlayerInspect>()!.Owner.FindDeep("Sleeves")!.Get<MeshRenderer>()!.MainMaterial!.Name;
            App.Instance.Dispatch(NotificationType.CloseAllScreens);
            game.Frames(5);
            return sleeves;
        }
    }

    [Fact]
    public void On_the_range_the_mouse_fires_and_aims_as_in_a_match()
    {
        game.World.Find("LoadingLogo")!.Destroy();
        Inspect(Kestrel).OnFirstPersonButtonClick();
        game.Frames(90);
        var body = game.World.Find<LobbyPlayerInspect>()!.Get<CharacterLocomotion>()!;
        var gun = (ShootableWeapon)body.Get<Inventory>()!.Held!.Action!;
        var (hand, full) = (game.World.Module<InputModule>().Played, gun.ClipRemaining);
        // The right button alone aims, and the clip must stay full. The second button is then
        // pressed while the first is still held, so the gun has to fire without leaving the aim.
        hand.MoveTo(new Vector2(960, 700)).Press(MouseButton.Right);
        game.Frames(20);
        Assert.Equal((true, full), (body.IsAiming, gun.ClipRemaining));
        hand.Press();
        game.Frames(20);
        Assert.True(body.IsAiming && gun.ClipRemaining < full);
        hand.Release().Release(MouseButton.Right);
        game.Frames(20);
        Assert.False(body.IsAiming);
    }

    /// <summary>
    /// Brings the balance to the given amount by adding the difference, which is negative if the
    /// player has more.
    /// </summary>
    private static void Pay(int cash) => UserDBManager.user.AddCurrency(MoneyType.SoftCurrency, cash - UserDBManager.user.Current.softCurrency, true);

    private InspectDialog Inspect(int weapon, int[]? list = null)
    {
        var item = DBManager.weaponTable.GetRecordById<WeaponRecord>(weapon)!.idItem;
        // Without a list the item stands alone in it, so there is nothing to step to.
        App.Instance.Dispatch(NotificationType.ShowView, ShowViewNotificationParams.Get(ViewName.InspectDialog, ViewCreationOptions.NoShroud, new object[] { item, list ?? [item] }));
        game.Frames(30);
        return game.World.Find<InspectDialog>()!;
    }

    /// <summary>
    /// The material of the model on the stage, not of the gun in the character's hands.
    /// </summary>
    private Material? Colour() => game.World.Find("ItemStage")!.FindDeep("Item")!.FindDeep("Body")!.Get<MeshRenderer>()!.MainMaterial;

    private CustomizePanel Customise(InspectDialog dialog)
    {
        dialog.OnCustomizeButtonClick();
        game.Frames(20);
        return dialog.customizePanel!;
    }

    private void Click(Component on, string button)
    {
        var thing = on.Owner;
        // Each part of the path is searched for below the one before. "CharmTab/TabPress" needs
        // this, because the other tabs have a "TabPress" too.
        foreach (var part in button.Split('/'))
            thing = thing.FindDeep(part)!;
        thing.Get<Button>()!.OnClick.Invoke();
        game.Frames(3);
    }
}
