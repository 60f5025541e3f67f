using System.Numerics;
using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Tests.Ui;

public sealed class DialogsServiceTests
{
    private const string Views = """
        <GameUIData shroudPrefab="Ui/Shroud" uiLockerPrefab="Ui/UILocker">
          <views>
            <ViewTemplate name="ShopScreen" prefab="TestScreen"/>
            <ViewTemplate name="TopMainMenuWidget" prefab="TestWidget"/>
            <ViewTemplate name="MissionsDialog" prefab="TestDialog"/>
            <ViewTemplate name="MetaTutorialDialog" prefab="TestDialog"/>
            <ViewTemplate name="VIPDialog" prefab="Ui/UILocker"/>
          </views>
        </GameUIData>
        """;

    private static readonly (string, string)[] Files =
    [
        ("Settings/DataSets/GameUIData.xml", Views),
        ("TestScreen.xml", View("Screen")), ("TestWidget.xml", View("Widget")), ("TestDialog.xml", View("Dialog")),
    ];

    [Fact]
    public void A_view_goes_through_its_hooks_in_order()
    {
        using var game = new ViewWorld(Files);
        RecordingView.Calls.Clear();

        game.Send(NotificationType.ShowView, ShowViewNotificationParams.Get(ViewName.ShopScreen, data: 7));
        game.Send(NotificationType.ShowView, ShowViewNotificationParams.Get(ViewName.MissionsDialog, data: "b"));
        game.Send(NotificationType.CloseView, CloseViewNotificationParams.Get(ViewName.MissionsDialog, instant: true));

        string[] creation = ["OnAppInitialized", "GetDialogData", "SetDialogData", "SetButtonListeners"];
        Assert.Equal([.. creation, "InitWithData 7 at 1, Screens", .. creation, "InitWithData b at 0, Dialogs", "closed"], RecordingView.Calls);
        Assert.Equal(["ShopScreen_id:0"], ViewWorld.NamesIn(game.Container.ScreensLayer));
        Assert.Equal(["Shroud_MissionsDialog_id:1"], ViewWorld.NamesIn(game.Container.DialogsLayer));
        game.Frames(30);
        Assert.Empty(ViewWorld.NamesIn(game.Container.DialogsLayer));
        Assert.Equal(ViewName.ShopScreen, game.Dialogs.GetLastDialog()!.ViewName);
    }

    [Fact]
    public void Closing_by_name_takes_the_newest_first()
    {
        using var game = new ViewWorld(Files);
        var first = game.Dialogs.CreateDialog(ViewName.MissionsDialog);
        game.Dialogs.CreateDialog(ViewName.MissionsDialog, ViewCreationOptions.NoShroud);
        game.Frames(30);
        Assert.Equal(["Shroud_MissionsDialog_id:0", "MissionsDialog_id:0", "MissionsDialog_id:1"], ViewWorld.NamesIn(game.Container.DialogsLayer));

        game.Send(NotificationType.CloseView, CloseViewNotificationParams.Get(ViewName.MissionsDialog, instant: false));
        game.Frames(30);
        Assert.Same(first, game.Dialogs.GetLastDialog());
        game.Send(NotificationType.CloseView, CloseViewNotificationParams.Get(ViewName.MissionsDialog, instant: false));
        game.Frames(30);
        Assert.Null(game.Dialogs.GetLastDialog());
        Assert.False(game.Dialogs.IsDisplayingDialog);

        game.Send(NotificationType.CloseView, CloseViewNotificationParams.Get(ViewName.MissionsDialog, instant: false));
    }

    /// <summary>The second call comes while the first view still fades: it is for the one behind.</summary>
    [Fact]
    public void As_many_views_close_as_were_asked_to()
    {
        using var game = new ViewWorld(Files);
        for (var i = 0; i < 3; i++)
            game.Dialogs.CreateDialog(ViewName.MissionsDialog);
        for (var i = 0; i < 2; i++)
            game.Send(NotificationType.CloseView, CloseViewNotificationParams.Get(ViewName.MissionsDialog, instant: false));
        game.Frames(30);
        Assert.Equal(["Shroud_MissionsDialog_id:0", "MissionsDialog_id:0"], ViewWorld.NamesIn(game.Container.DialogsLayer));
    }

    [Fact]
    public void Escape_leaves_what_lies_in_front_in_the_lobby_alone()
    {
        using var game = new ViewWorld([.. Files, ("Scenes/Order.txt", "Preloader\nLobby\n"), ("Scenes/Lobby.xml", "<Scene/>")]);
        game.Dialogs.CreateDialog(ViewName.MissionsDialog, ViewCreationOptions.NoShroud);
        game.Dialogs.CreateDialog(ViewName.MetaTutorialDialog);
        game.Dialogs.CreateDialog(ViewName.ShopScreen);
        Assert.Equal(3, LeftAfterEscape());
        game.World.LoadScene("Lobby");
        Assert.Equal([2, 1, 1], (int[])[LeftAfterEscape(), LeftAfterEscape(), LeftAfterEscape()]);
        Assert.Equal(ViewName.ShopScreen, game.Dialogs.GetLastDialog()!.ViewName);

        // A bubble goes before what it belongs to.
        game.Dialogs.CreateDialog(ViewName.MissionsDialog, ViewCreationOptions.NoShroud);
        var bubble = game.World.Content.Load<SceneObject>("Ui/Popup")!.Copy(game.Container.DialogsLayer).Get<PopupController>()!;
        bubble.Init("Just a text", null, PivotPosition.BottomCenter, isDestroyAfterHide: true);
        bubble.Show();
        Assert.Equal([2, 1], (int[])[LeftAfterEscape(), LeftAfterEscape()]);
        Assert.False(bubble.Exists());

        int LeftAfterEscape()
        {
            game.Frames(30);
            game.World.Module<InputModule>().Played.Strike(Key.Escape);
            game.Frames(30);
            return ((ViewName[])[ViewName.MissionsDialog, ViewName.MetaTutorialDialog, ViewName.ShopScreen]).Count(view => game.Dialogs.GetOpenedDialogByName(view) is not null);
        }
    }

    [Fact]
    public void Enter_agrees_to_whatever_tells_the_player_something()
    {
        using var game = new ViewWorld(("Scenes/Lobby.xml", "<Scene/>"));
        game.World.LoadScene("Lobby");
        game.Frames(2);
        game.Send(NotificationType.ShowAlert, new ShowAlertNotificationParams { AlertType = AlertDialogType.Ok });
        game.Dialogs.CreateDialog(ViewName.SkillUpConfirmation);
        foreach (var left in (ViewName?[])[ViewName.AlertDialog, null])
        {
            game.Frames(20);
            game.World.Module<InputModule>().Played.Strike(Key.Enter);
            game.Frames(20);
            Assert.Equal(left, game.Dialogs.GetLastDialog()?.ViewName);
        }
    }

    [Fact]
    public void Enter_on_a_button_that_Tab_reached_agrees_to_nothing_behind_it()
    {
        using var game = new ViewWorld(("Scenes/Lobby.xml", "<Scene/>"));
        game.World.LoadScene("Lobby");
        game.Frames(2);
        for (var i = 0; i < 2; i++)
            game.Send(NotificationType.ShowAlert, new ShowAlertNotificationParams { AlertType = AlertDialogType.Ok });
        game.Frames(20);
        game.World.Module<InputModule>().Played.Strike(Key.Tab).Strike(Key.Enter);
        game.Frames(40);
        Assert.NotNull(game.Dialogs.GetLastDialog());
    }

    [Fact]
    public void A_confirmation_doesnt_vanish_below_a_mouse_that_moves_to_click()
    {
        using var game = new ViewWorld(("Scenes/Lobby.xml", "<Scene/>"));
        game.World.LoadScene("Lobby");
        game.Frames(2);
        game.Dialogs.CreateDialog(ViewName.SkillUpConfirmation);
        for (var step = 0; step < 8; step++)
        {
            game.World.Module<InputModule>().Played.MoveTo(new Vector2(100 + step, 100));
            game.Frames(25);
        }
        Assert.NotNull(game.Dialogs.GetLastDialog());
        game.Frames(100);
        Assert.Null(game.Dialogs.GetLastDialog());
    }

    [Fact]
    public void A_view_that_went_down_with_its_scene_is_forgotten()
    {
        using var game = new ViewWorld(Files);
        game.Dialogs.CreateDialog(ViewName.MissionsDialog).Destroy();
        game.Dialogs.CreateDialog(ViewName.ShopScreen);
        Assert.Null(game.Dialogs.GetOpenedDialogByName(ViewName.MissionsDialog));
    }

    [Fact]
    public void No_dialog_leaves_its_shroud_behind()
    {
        using var game = new ViewWorld();
        // It closes while it is being made, since a desktop grants the microphone to everybody.
        game.Dialogs.CreateDialog(ViewName.MicrophonePermissionDialog);
        game.Dialogs.CreateDialog(ViewName.AlertDialog).Destroy();
        game.Frames(60);
        Assert.Empty(ViewWorld.NamesIn(game.Container.DialogsLayer));
    }

    [Fact]
    public void A_dialog_hidden_while_it_opens_comes_back_whole()
    {
        using var game = new ViewWorld();
        var view = (BaseViewController)game.Dialogs.CreateDialog(ViewName.AlertDialog);
        game.Frames(3);
        game.Send(NotificationType.HideAllDialogs);
        game.Frames(30);
        game.Send(NotificationType.ShowAllDialogs);
        game.Frames(1);
        Assert.Equal((1, 1), (view.canvasGroup!.Alpha, view.Owner.FindDeep("Dialog")!.Transform.LocalScale.X));
    }

    [Fact]
    public void A_click_beside_a_dialog_counts_once_the_shroud_is_up()
    {
        using var game = new ViewWorld(Files);
        game.Dialogs.CreateDialog(ViewName.MissionsDialog);
        var shroud = game.Container.DialogsLayer!.GetChild(0).Get<Button>()!;
        game.Frames(3);
        shroud.Click();
        game.Frames(30);
        Assert.NotNull(game.Dialogs.GetLastDialog());
        shroud.Click();
        game.Frames(30);
        Assert.Null(game.Dialogs.GetLastDialog());
    }

    [Fact]
    public void A_view_that_comes_by_itself_takes_nothing_before_it_is_seen()
    {
        using var game = new ViewWorld([.. Files, ("Scenes/Order.txt", "Preloader\nLobby\n"), ("Scenes/Lobby.xml", "<Scene/>")]);
        game.World.LoadScene("Lobby");
        game.Frames(2);
        var (clicks, hand) = (0, game.World.Module<InputModule>().Played);
        var behind = game.World.Content.Load<SceneObject>("Ui/Button")!.Copy(game.Container.ScreensLayer);
        behind.Get<Button>()!.OnClick.Add(() => clicks++);
        game.Frames(2);

        game.Dialogs.CreateDialog(ViewName.MissionsDialog);
        hand.Strike(Key.Escape).Click(behind);
        game.Frames(8);
        Assert.Equal(1, clicks);
        // A press lasts longer than the view takes to open.
        hand.Press();
        game.Frames(30);
        hand.Release();
        game.Frames(3);
        Assert.Equal(2, clicks);
        hand.Click(behind);
        game.Frames(3);
        Assert.Equal(2, clicks);
        Assert.NotNull(game.Dialogs.GetLastDialog());
        game.Frames(30);

        // What a click opens takes the next one, and lets clicks through as soon as it goes.
        Assert.Null(game.Dialogs.GetLastDialog());
        behind.Get<Button>()!.OnClick.Add(() => game.Dialogs.CreateDialog(ViewName.MissionsDialog));
        hand.Click(behind).Click(behind);
        game.Frames(30);
        Assert.Equal(3, clicks);
        game.Dialogs.CloseDialogByName(ViewName.MissionsDialog);
        hand.Click(behind);
        game.Frames(5);
        Assert.Equal(4, clicks);
    }

    [Fact]
    public void No_click_is_lost_while_a_view_comes_by_itself()
    {
        using var game = new ViewWorld(Files);
        var (clicks, hand) = (0, game.World.Module<InputModule>().Played);
        var behind = game.World.Content.Load<SceneObject>("Ui/Button")!.Copy(game.Container.ScreensLayer);
        behind.Get<Button>()!.OnClick.Add(() => clicks++);
        for (var frames = 0; frames < 24; frames++)
        {
            clicks = 0;
            game.Dialogs.CreateDialog(ViewName.MissionsDialog);
            game.Frames(frames);
            hand.Click(behind);
            game.Frames(30);
            Assert.True(clicks == 1 ^ game.Dialogs.GetLastDialog() is null, $"after {frames} frames");
            game.Dialogs.CloseDialogByName(ViewName.MissionsDialog, instant: true);
            game.Frames(30);
        }
    }

    [Fact]
    public void Commands_for_all_views_touch_their_layer_only()
    {
        using var game = new ViewWorld(Files);
        foreach (var name in (ViewName[])[ViewName.ShopScreen, ViewName.TopMainMenuWidget, ViewName.MissionsDialog, ViewName.MetaTutorialDialog])
            game.Dialogs.CreateDialog(name);
        var (screens, widgets, dialogs) = (game.Container.ScreensLayer!, game.Container.WidgetsLayer!, game.Container.DialogsLayer!);

        game.Send(NotificationType.HideAllDialogs);
        Assert.All(dialogs.Children, c => Assert.False(c.Owner.IsActive));
        game.Send(NotificationType.ShowAllDialogs);
        game.Send(NotificationType.HideAllScreens);
        game.Send(NotificationType.HideAllWidgets);
        Assert.All([.. screens.Children, .. widgets.Children], c => Assert.False(c.Owner.IsActive));
        game.Send(NotificationType.ShowAllScreens);
        game.Send(NotificationType.ShowAllWidgets);

        game.Send(NotificationType.CloseAllScreens);
        game.Frames(30);
        Assert.Empty(ViewWorld.NamesIn(screens));
        Assert.Equal(["TopMainMenuWidget_id:1"], ViewWorld.NamesIn(widgets));
        Assert.Equal(["Shroud_MetaTutorialDialog_id:3", "MetaTutorialDialog_id:3"], ViewWorld.NamesIn(dialogs));
        game.Send(NotificationType.CloseAllWidgets);
        Assert.Empty(ViewWorld.NamesIn(widgets));
    }

    [Fact]
    public void The_locker_is_there_while_anything_blocks()
    {
        using var game = new ViewWorld(Files);
        var layer = game.Container.LockerLayer;
        game.Send(NotificationType.UiBlockingOperationStart, new UiBlockingNotificationParams("buying"));
        game.Send(NotificationType.UiBlockingOperationStart);
        game.Send(NotificationType.UiBlockingOperationEnd);
        Assert.Single(ViewWorld.NamesIn(layer));
        game.Send(NotificationType.UiBlockingOperationEnd);
        game.Send(NotificationType.UiBlockingOperationEnd);
        Assert.Empty(ViewWorld.NamesIn(layer));
        game.Send(NotificationType.UiBlockingOperationStart);
        Assert.Single(ViewWorld.NamesIn(layer));
    }

    [Theory]
    [InlineData(ViewName.WheelLoader, "The view WheelLoader does not have prefab linked")]
    [InlineData(ViewName.VIPDialog, "The dialog VIPDialog does not have BaseDialogController attached")]
    public void A_view_that_cannot_be_made_is_named(ViewName name, string message)
    {
        using var game = new ViewWorld(Files);
        var error = Assert.Throws<InvalidOperationException>(() => game.Send(NotificationType.ShowView, ShowViewNotificationParams.Get(name)));
        Assert.Equal(message, error.Message);
        game.Send(NotificationType.ShowView, ShowViewNotificationParams.Get(ViewName.MissionsDialog));
        Assert.Equal(ViewName.MissionsDialog, game.Dialogs.GetLastDialog()!.ViewName);
    }

    private static string View(string type) => $"""
        <Object name="View" rect="fill"><CanvasGroup/><RecordingView viewType="{type}" canvasGroup="#View"/></Object>
        """;
}
