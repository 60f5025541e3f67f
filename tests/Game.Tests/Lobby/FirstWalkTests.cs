using System.Numerics;
using Sixfold.Engine;
using Sixfold.Game.Combat;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Hud;
using Sixfold.Game.Lobby;
using Sixfold.Game.Tests.Core;
using Sixfold.Game.Tests.Profiles;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Tests.Lobby;

/// <summary>A newcomer's way through the lobby, with mouse and keys.</summary>
public sealed class FirstWalkTests : IDisposable
{
    private const int FirstGun = 439;

    private static readonly string[] Steps = ["Open", "Unlock", "Take", "Arsenal", "Class", "Equip", "Lobby"];

    private readonly TestFolder home = new();
    private PlayerGame game;

    public FirstWalkTests()
    {
        game = new PlayerGame(home.Root);
        game.GiveFirstItems();
        game.User.isBattleTutorialFinished = true;
        game.User.Save();
        EnterLobby();
    }

    private PlayedInput Hands => game.World.Module<InputModule>().Played;

    private MetaTutorialDialog? Walk => game.World.Find<MetaTutorialDialog>();

    public void Dispose()
    {
        game.Dispose();
        home.Dispose();
    }

    [Fact]
    public void It_leads_to_the_first_gun_and_into_a_search_whatever_else_is_pressed()
    {
        // Stopped just before its end, it begins anew.
        foreach (var step in Steps[..^1])
        {
            // One case is free.
            if (step is "Open" or "Arsenal")
                Assert.Equal(step == "Open", game.World.FindAll<CaseTile>().Find(static tile => tile.which == LobbyCase.Rare)!.price!.Text == "Free");
            Await(step);
            Press(Key.Enter);
        }

        Await(Steps[^1]);
        StartAgain();

        // Whoever asks the newcomer for friendship meanwhile waits until the walk is over.
        var asked = new List<string?>();
        App.Instance.Subscribe(NotificationType.ShowNotification, (_, sent) => asked.Add(((ShowNotificationParams)sent!).Title));
        game.Parties.Tell(FriendRecivedInfoType.InviteFriend, "rook", "Rook", 0);

        var before = DescribeMenu();
        foreach (var step in Steps)
        {
            var control = Await(step);
            foreach (var point in (Vector2[])[new(60, 60), new(960, 540), new(1800, 100), new(180, 500)])
                if (!((RectTransform)control.Transform).ContainsScreenPoint(point))
                    Hands.Click(point);
            Hands.Strike(Key.Escape).Strike(Key.Tab).Strike(Key.Tab);
            game.Until(() => !Hands.IsPlaying);
            game.Frames(10);
            Assert.Same(control, Await(step));
            Click(control);
        }
        game.Until(() => game.World.Find<PlayTipDialog>() is not null && Walk is null);
        game.Frames(30);
        Assert.Equal(["Rook"], asked);
        Assert.Equal(before, DescribeMenu());
        Assert.True(game.User.isMetaTutorialFinished);
        Assert.Equal(FirstGun, DBManager.weaponUpgradeTable.GetRecordById<WeaponUpgradeRecord>(game.User.GetIdWeaponUpgradeBySlot((int)WeaponClass.MachineGun))?.idItem);
        Assert.NotEmpty(game.User.NewUnlockedItems);
        Assert.DoesNotContain(FirstGun, game.User.NewUnlockedItems);

        var searches = 0;
        App.Instance.Subscribe(NotificationType.LobbyScreenStartSearchingMatch, (_, _) => searches++);
        Click(game.World.Find("PlayFirst")!);
        game.Frames(30);
        Assert.Equal((1, null), (searches, game.World.Find<PlayTipDialog>()));

        // It never comes back, and the gun keeps its paint.
        StartAgain();
        Assert.Null(Walk);
        var gun = DBManager.weaponUpgradeTable.GetRecordByItemId(FirstGun)!.idWeapon;
        var paint = DBManager.weaponSkinsTable.GetRecordById<WeaponSkinRecord>(UserDBManager.userWeapons.GetRecordByWeaponId(gun)!.skinId);
        Assert.True(paint is { isDefault: false } && UserDBManager.userInventory.HasItem(paint.itemId));
    }

    private string DescribeMenu() => string.Join(
        '\n', game.World.Find("Column")!.GetAllInChildren<RectTransform>(evenInactive: true).Select(static rect => $"{rect.Owner.Name} {rect.Position} {rect.Size}"));

    private void Click(SceneObject control)
    {
        Hands.Click(control);
        game.Until(() => !Hands.IsPlaying);
    }

    private void Press(Key key)
    {
        Hands.Strike(key);
        game.Until(() => !Hands.IsPlaying);
    }

    /// <summary>The control that a step lifts, once it can be clicked.</summary>
    private SceneObject Await(string step)
    {
        SceneObject? control = null;
        game.Until(() => (control = Lifted(step)) is not null, $"the step {step}");
        return control!;
    }

    private SceneObject? Lifted(string step)
    {
        if (Walk?.Owner.FindDeep(step) is not { IsActiveInHierarchy: true } view)
            return null;
        return view.GetAllInChildren<Selectable>().Find(control => control is { IsInteractable: true }
            && game.World.Module<CanvasModule>().Pick(PlayedInput.MiddleOf(control.Owner)) is { } hit && hit.Transform.IsBelow(control.Transform))?.Owner;
    }

    private void StartAgain()
    {
        var folder = game.Kill();
        game.Dispose();
        game = new PlayerGame(folder);
        EnterLobby();
    }

    private void EnterLobby()
    {
        game.World.LayViews().Get<CanvasGroup>()!.Alpha = 1;
        game.World.Find("LoadingLogo")?.Destroy();
        game.World.LoadScene("Lobby");
        game.Until(() => LobbyCharacterModelView.Instance is { IsInited: true });
        game.Frames(30);
    }
}
