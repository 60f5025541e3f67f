using System.Numerics;
using Sixfold.Engine;
using Sixfold.Game.Arsenal;
using Sixfold.Game.Combat;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Economy;
using Sixfold.Game.Lobby;
using Sixfold.Game.Players;
using Sixfold.Game.Tests.Core;
using Sixfold.Game.Tests.Profiles;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Tests.Lobby;

/// <summary>The lobby's scene with its views, as notifications ask for them.</summary>
public sealed class DirectorTests : IDisposable
{
    private readonly PlayerGame game = new();

    public DirectorTests()
    {
        game.GiveFirstItems();
        game.User.isMetaTutorialFinished = game.User.isBattleTutorialFinished = true;
        game.World.LayViews();
        game.World.LoadScene("Lobby");
        game.Until(() => LobbyCharacterModelView.Instance is { IsInited: true });
        game.Frames(30);
    }

    [Fact]
    public void A_view_is_on_with_what_belongs_to_it()
    {
        foreach (var (type, data, expected) in (ReadOnlySpan<(LobbyCameraType, object?, string)>)
        [
            (LobbyCameraType.DogCamera, null, "DogView"),
            (LobbyCameraType.OrbitCamera, LobbyCameraType.FirstPersonCamera, "ItemView RangeView"),
            (LobbyCameraType.PlayerOrbitCamera, PlayerOrbitHeightType.Pants, "ClothesView"),
        ])
        {
            Select(type, data);
            game.Frames(60);
            Assert.Equal(expected, string.Join(' ', game.World.FindAll<Camera>().Select(static camera => camera.Owner.Name).Where(static name => name.EndsWith("View", StringComparison.Ordinal)).Order()));
            Assert.Equal(type == LobbyCameraType.OrbitCamera, game.World.Find<OrbitRotator>() is not null);
        }
        // The camera looks at the trousers now.
        Assert.Equal(0.62f, Camera.Main!.Transform.Position.Y, 2);
        Select(LobbyCameraType.LobbyCamera);
        Assert.Equal("LobbyView", Camera.Main!.Owner.Name);
    }

    [Fact]
    public void Whoever_looks_around_is_asked_for_his_name_only_once()
    {
        var views = App.Instance.Get<DialogsService>()!;
        game.User.totalGamePlayCount = GameSettings.Instance.OpenChangeNicknameScreenAfter;
        // As on the way out of a match.
        Send(NotificationType.CloseAllWidgets);
        game.World.LoadScene("Lobby");
        game.Until(() => views.GetOpenedDialogByName(ViewName.ChangeNameDialog) is not null);
        Assert.Null(views.GetOpenedDialogByName(ViewName.OfferDialog));
        views.CloseDialogByName(ViewName.ChangeNameDialog, instant: true);
        foreach (var (tab, page) in (ReadOnlySpan<(MainMenuTab, ViewName)>)[(MainMenuTab.Arsenal, ViewName.ArsenalScreen), (MainMenuTab.Lobby, ViewName.LobbyScreen)])
        {
            Send(NotificationType.ClickMainMenuTab, tab);
            game.Frames(30);
            Assert.NotNull(views.GetOpenedDialogByName(page));
        }
        Assert.Equal((null, true), (views.GetOpenedDialogByName(ViewName.ChangeNameDialog), views.GetOpenedDialogByName(ViewName.OfferDialog) is not null));

        // Nor after a match that was left, and so doesn't count.
        Send(NotificationType.CloseAllWidgets);
        var before = game.World.Find<LobbyScreen>();
        game.World.LoadScene("Lobby");
        game.Until(() => game.World.Find<LobbyScreen>() is { } screen && screen != before);
        game.Frames(30);
        Assert.Null(views.GetOpenedDialogByName(ViewName.ChangeNameDialog));
    }

    [Fact]
    public void Nothing_else_opens_when_the_player_reads_that_a_match_was_interrupted()
    {
        var views = App.Instance.Get<DialogsService>()!;
        game.User.totalGamePlayCount = GameSettings.Instance.OpenChangeNicknameScreenAfter;
        (UserDBManager.userDevice.Current.lastRoom, UserDBManager.userDevice.Current.lastRoomTime) = ("lost", DateTime.UtcNow);
        Send(NotificationType.CloseAllWidgets);
        game.World.LoadScene("Lobby");
        game.Until(() => views.GetOpenedDialogByName(ViewName.AlertDialog) is not null);
        game.Frames(30);
        Assert.Null(views.GetOpenedDialogByName(ViewName.ChangeNameDialog));
        Assert.Null(views.GetOpenedDialogByName(ViewName.OfferDialog));
    }

    [Fact]
    public void The_fighter_makes_room_for_the_side_panel()
    {
        var screen = ((BaseViewController)App.Instance.Get<IDialogsService>()!.CreateDialog(ViewName.LobbyScreen)).Owner;
        var (panel, lobby) = (screen.GetInChildren<PlayerProfile>()!, screen.FindDeep("Content")!.Get<CanvasGroup>()!);
        var eye = Camera.Main!.Transform;
        var before = eye.LocalPosition;
        foreach (var opens in (Action[])[panel.Open, panel.OpenWithChat])
        {
            opens();
            game.Frames(5);
            Assert.InRange(lobby.Alpha, 0.01f, 0.99f);
            game.Frames(20);
            Assert.Equal((0, false), (lobby.Alpha, lobby.Interactable));
            Assert.NotEqual(before, eye.LocalPosition);
            panel.Close();
            game.Frames(20);
            Assert.Equal((1, true, before), (lobby.Alpha, lobby.Interactable, eye.LocalPosition));
        }

        panel.Open();
        game.Frames(5);
        screen.Destroy();
        game.Frames(1);
        Assert.Equal(before, eye.LocalPosition);
    }

    [Fact]
    public void Every_weapon_fills_its_place_on_show_and_turns_about_its_middle()
    {
        Select(LobbyCameraType.OrbitCamera);
        var place = game.World.Find("ItemStage")!.FindDeep("Orbit")!.Transform;
        foreach (var weapon in DBManager.weaponTable.Where(static weapon => weapon.weaponPrefab.Length > 0))
        {
            Send(NotificationType.CreateWeaponInOrbitMainMenu, new object[] { weapon.idItem, true, true });
            var bounds = new Bounds();
            place.LocalRotation = place.Get<OrbitRotator>()!.StartRotation;
            foreach (var part in place.Owner.GetAllInChildren<MeshRenderer>())
                // What the player hung on it doesn't count.
                if (part.Owner.GetInParents<FirstPersonShootableWeaponProperties>() is not { CharmLocation: { } charm } || !part.Transform.IsBelow(charm.Transform))
                    bounds = bounds.With(part.Bounds);
            Assert.True(Vector3.Distance(bounds.Center, place.Position) < 0.06f, $"{weapon.weaponName} turns about {bounds.Center - place.Position}");
            Assert.True(bounds.Size.X < 0.9f && bounds.Size.Y < 0.44f && (bounds.Size.X > 0.76f || bounds.Size.Y > 0.31f), $"{weapon.weaponName} is {bounds.Size} large");
        }
    }

    [Fact]
    public void A_paint_of_a_collection_wears_its_badge()
    {
        Select(LobbyCameraType.OrbitCamera);
        var badge = game.World.Find("ItemStage")!.FindDeep("CollectionBadge")!;
        var paint = DBManager.weaponSkinsTable.First(static skin => skin.item is { collectionId: > 0 });
        foreach (var skin in (int[])[paint.skinId, DBManager.weaponSkinsTable.GetDefaultSkinByWeaponId(paint.weapon!.id)!.skinId])
        {
            Send(NotificationType.CreateWeaponInOrbitMainMenu, new object[] { paint.weapon.idItem, true, true, skin });
            Assert.Equal(skin == paint.skinId, badge.IsActive);
        }
        Send(NotificationType.ChangeViewWeaponSkin, new object[] { paint.weapon.id, paint.skinId });
        Assert.True(badge.IsActive);
    }

    [Fact]
    public void Whatever_has_a_model_can_stand_on_a_stage()
    {
        var stage = new SceneObject("Stage").Add<OrbitCameraController>();
        stage.orbitContainer = new SceneObject("Item", new SceneObject("Scale", stage.Transform).Transform).Transform;
        stage.glovesPreviewObject = game.World.Content.Load<SceneObject>("Characters/Lobby/Gloves");
        foreach (var item in DBManager.itemTable)
        {
            stage.SpawnItem(item.id);
            var hasModel = item.ItemType is DBItemType.WeaponUpgrade or DBItemType.WeaponSkin
                || DBManager.skinTable.GetRecordByItemId(item.id) is { SkinClass: SkinClass.Masks or SkinClass.Gloves }
                || DBManager.weaponAccessoriesTable.GetRecordByItemId(item.id) is { typeIndex: (int)WeaponAccessoriesType.Charms };
            Assert.True(hasModel == stage.Container!.ChildCount > 0, $"{item.id} {item.name}");
        }
    }

    [Fact]
    public void A_mask_keeps_its_face_to_the_viewer()
    {
        var stage = game.World.Content.Load<SceneObject>("Cases/Turntable")!.Copy().Get<OrbitCameraController>()!;
        stage.SpawnItem(DBManager.skinTable.First(static skin => skin.SkinClass == SkinClass.Masks).idItem);
        for (var i = 0; i < 24; i++)
        {
            game.Frames(30);
            Assert.InRange(stage.Container!.Forward.Z, 0.65f, 1);
        }
    }

    [Fact]
    public void A_weapon_is_tried_on_the_targets_of_its_kind()
    {
        Select(LobbyCameraType.FirstPersonCamera);
        var (rifle, knife) = (ItemOf(WeaponClass.AssaultRifle), ItemOf(WeaponClass.Knife));
        Send(NotificationType.CreateWeaponInFirstPersonMainMenu, rifle);
        game.Frames(60);
        var player = game.World.Find<LobbyPlayerInspect>()!;
        var held = player.Get<Inventory>()!.Held!;
        Assert.Equal((WeaponClass.AssaultRifle, true, false), (held.weaponClass, player.ShootTargetManager!.IsActive, player.MeleeTarget!.IsActive));

        var broken = 0;
        App.Instance.Subscribe(NotificationType.ShootTargetWasDestroyed, (_, _) => broken++);
        // A board crosses the line of fire every few seconds, and the rounds never end.
        for (var i = 0; i < 1200 && broken == 0; i++)
        {
            player.Fire();
            // In a match the player's hand holds against the recoil.
            game.World.Find<CameraController>()!.ResetView();
            player.Get<CharacterLocomotion>()!.Yaw = 0;
            game.Frames(1);
        }
        Assert.NotEqual(0, broken);

        Send(NotificationType.CreateWeaponInFirstPersonMainMenu, rifle);
        Assert.Same(held, player.Get<Inventory>()!.Held);
        Send(NotificationType.CreateWeaponInFirstPersonMainMenu, knife);
        game.Frames(30);
        Assert.True(player.MeleeWeapon && player.MeleeTarget.IsActive && !held.Exists());
        Send(NotificationType.RemoveWeaponInFirstPersonMainMenu);
        Assert.False(player.ShootTargetManager.IsActive || player.MeleeTarget.IsActive);
    }

    [Fact]
    public void The_pointer_lights_up_what_it_is_over_and_nothing_else()
    {
        game.World.Find("LoadingLogo")?.Destroy();
        game.World.Find<OfferDialog>()?.Owner.Destroy();
        var area = new SceneObject("Touch", Canvas.Make("Screen").Transform);
        area.Add<Image>();
        area.Add<LobbyTouch>();
        var weapon = LobbyCharacterModelView.Instance!.Owner.GetInChildren<WeaponSkinSetup>()!.Owner;
        var dog = game.World.Find<LobbyDogAnimationHandler>()!.Owner;

        foreach (var thing in (SceneObject[])[weapon, dog, weapon])
        {
            var place = thing == dog ? dog.Transform.Position + new Vector3(0, 0.4f, 0) : thing.GetInChildren<MeshRenderer>()!.Bounds.Center;
            var point = Camera.Main!.WorldToScreen(place);
            game.World.Module<InputModule>().Played.MoveTo(new Vector2(point.X, point.Y));
            game.Frames(5);
            Assert.Equal((thing == weapon, thing == dog), (IsLit(weapon), IsLit(dog)));
        }

        static bool IsLit(SceneObject thing) => thing.GetAllInChildren<Renderer>().Exists(static part => part.rim.A > 0);
    }

    [Fact]
    public void The_gun_in_his_hands_stands_once_among_those_that_are_leafed_through()
    {
        game.World.Find("LoadingLogo")?.Destroy();
        game.World.Find<OfferDialog>()?.Owner.Destroy();
        var rifle = DBManager.weaponUpgradeTable.GetRecordById<WeaponUpgradeRecord>(game.User.GetIdWeaponUpgradeBySlot((int)WeaponClass.AssaultRifle))!.weaponRecord!;
        var level = rifle.weaponUpgrades.Single(static one => one.upgradeLevel == 1);
        Belongings.Give(level.itemRecord!, 1);
        game.User.SetIdWeaponUpgradeBySlot((int)WeaponClass.AssaultRifle, level.id, saveOnDisk: true);
        game.User.idWeaponLobbyDraw = rifle.id;
        object? shown = null;
        App.Instance.Subscribe(NotificationType.ShowView, (_, sent) => shown = sent is ShowViewNotificationParams { ViewName: ViewName.InspectDialog } view ? view.Data : shown);
        var area = new SceneObject("Touch", Canvas.Make("Screen").Transform);
        area.Add<Image>();
        area.Add<LobbyTouch>();
        var point = Camera.Main!.WorldToScreen(LobbyCharacterModelView.Instance!.Owner.GetInChildren<WeaponSkinSetup>()!.Owner.GetInChildren<MeshRenderer>()!.Bounds.Center);
        game.World.Module<InputModule>().Played.Click(new Vector2(point.X, point.Y));
        game.Until(() => shown is not null);
        var (first, list) = ((int)((object[])shown!)[0], (int[])((object[])shown!)[1]);
        Assert.Equal((rifle.idItem, 1), (first, list.Count(item => DBManager.weaponUpgradeTable.GetRecordByItemId(item)!.idWeapon == rifle.id)));
    }

    [Fact]
    public void A_click_beside_the_open_side_panel_closes_it_and_does_nothing_else()
    {
        game.World.Find("LoadingLogo")?.Destroy();
        game.World.Find<OfferDialog>()?.Owner.Destroy();
        var panel = game.World.Find<PlayerProfile>()!;
        panel.Open();
        game.Frames(40);
        Assert.Equal(0, panel.GetPercentExpanded());
        var point = Camera.Main!.WorldToScreen(LobbyCharacterModelView.Instance!.Owner.GetInChildren<WeaponSkinSetup>()!.Owner.GetInChildren<MeshRenderer>()!.Bounds.Center);
        for (var click = 0; click < 2; click++)
        {
            Assert.Null(game.World.Find<InspectDialog>());
            game.World.Module<InputModule>().Played.Click(new Vector2(point.X, point.Y));
            game.Frames(40);
            Assert.False(panel.IsInSight);
            point = Camera.Main!.WorldToScreen(LobbyCharacterModelView.Instance!.Owner.GetInChildren<WeaponSkinSetup>()!.Owner.GetInChildren<MeshRenderer>()!.Bounds.Center);
        }
        Assert.NotNull(game.World.Find<InspectDialog>());
    }

    public void Dispose() => game.Dispose();

    private int ItemOf(WeaponClass kind) => DBManager.weaponUpgradeTable.GetRecordById<WeaponUpgradeRecord>(game.User.GetIdWeaponUpgradeBySlot((int)kind))!.idItem;

    private void Select(LobbyCameraType type, object? data = null) => App.Instance.Dispatch(NotificationType.SelectLobbyCamera, SelectLobbyCameraParams.Get(type, data));

    private static void Send(NotificationType type, object? data = null) => App.Instance.Dispatch(type, new NotificationParams(data));
}
