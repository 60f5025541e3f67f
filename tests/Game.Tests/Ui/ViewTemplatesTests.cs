using System.Numerics;
using Sixfold.Engine;
using Sixfold.Game.Combat;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Parties;
using Sixfold.Game.Services;
using Sixfold.Game.Tests.Data;
using Sixfold.Game.Tools;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Tests.Ui;

public sealed class ViewTemplatesTests
{
    [Fact]
    [Provokes("cannot find a character")]
    public void Every_view_opens_and_closes()
    {
        using var game = new ViewWorld();
        // The lobby's views show what the player has.
        DBManager.Init(null, false).MoveNext();
        // Who has granted it isn't asked.
        Platforms.Microphone = new PlayedMicrophone(440) { IsGranted = false };
        game.World.Module<PlayerBackend>().AccountId = "own";
        foreach (var name in Enum.GetValues<ViewName>())
        {
            // Its screen is nothing without a party.
            if (name == ViewName.TeamLobbyScreen)
                App.Instance.Get<IPartyService>()!.Open(null, null);
            var view = (BaseViewController)game.Dialogs.CreateDialog(name);
            game.Frames(20);
            // Without a search its notice goes at once.
            if (name == ViewName.SearchingMatchWidget)
            {
                Assert.False(view.Exists());
                continue;
            }
            Assert.True(view.canvasGroup!.Alpha > 0.99f, $"{name} doesn't show");
            game.Send(NotificationType.CloseView, CloseViewNotificationParams.Get(name, instant: false));
            game.Frames(20);
            Assert.False(view.Exists(), $"{name} doesn't close");
        }
        // The main menu opened those of its first tab.
        game.Send(NotificationType.CloseAllScreens);
        game.Send(NotificationType.CloseAllWidgets);
        game.Frames(20);
        Assert.Null(game.Dialogs.GetLastDialog());
    }

    [Fact]
    public void What_can_be_clicked_shows_when_Tab_reaches_it()
    {
        using var game = new ViewWorld();
        var root = Path.Combine(Repository.Root, "content");
        var mute = from folder in (string[])["ItemSkills", "Screens", "Ui", "Views"]
                   from file in Directory.EnumerateFiles(Path.Combine(root, folder), "*.xml", SearchOption.AllDirectories)
                   let path = Path.ChangeExtension(Path.GetRelativePath(root, file), null)
                   from control in game.World.Content.Load<SceneObject>(path)?.GetAllInChildren<Selectable>(evenInactive: true) ?? []
                   where control.focusMark is null && !HasOtherKeys(control)
                   select $"{path}: {control.Owner.Name}";
        Assert.Empty(mute);

        // Bars only show something; the controls of a fight have keys of their own, lists their arrows, and Escape is a click beside a view.
        static bool HasOtherKeys(Selectable control) => control is Slider { Handle: null } || control.Owner.GetInChildren<KeyBadge>(evenInactive: true) is not null
            || control.Owner.Name is "Item" or "Ground" or "Shroud";
    }

    /// <summary>Cards are as high as the window allows: this one is very wide.</summary>
    [Theory]
    [InlineData("WeaponCard")]
    [InlineData("ArmorCard")]
    [InlineData("GrenadeCard")]
    [InlineData("ConsumableCard")]
    [InlineData("SkinCard")]
    public void The_rank_that_opens_a_thing_covers_no_picture(string card)
    {
        using var game = new ViewWorld();
        var shown = game.World.Content.Load<SceneObject>($"Ui/Arsenal/{card}")!.Copy(game.Container.DialogsLayer);
        ((RectTransform)shown.Transform).SetSize(new Vector2(440, 598));
        var (badge, picture) = ((RectTransform)shown.FindDeep("Locked")!.Transform, (RectTransform)shown.FindDeep("Picture")!.Transform);
        badge.Owner.SetActive(true);
        Canvas.LayOutNow();
        Assert.True(badge.ToWorld(new Vector3(badge.Min, 0)).Y >= picture.ToWorld(new Vector3(picture.Max, 0)).Y);
    }

    /// <summary>These come without the shroud of other dialogs, and darken the screen themselves.</summary>
    [Fact]
    public void A_click_beside_closes_what_asks_the_player()
    {
        using var game = new ViewWorld();
        DBManager.Init(null, false).MoveNext();
        foreach (var show in (Action[])[LeavePanel.Show, BugReporter.Show, AskToBuy, () => Open(ViewName.RateGameDialog), () => Open(ViewName.SellExistItemDialog)])
        {
            show();
            game.Frames(30);
            Assert.True(IsAsked());
            game.World.Module<InputModule>().Played.Click(new Vector2(20));
            game.Frames(40);
            Assert.False(IsAsked(), show.Method.Name);
        }

        void Open(ViewName view) => game.Dialogs.CreateDialog(view, ViewCreationOptions.NoShroud);

        bool IsAsked() => FrontLayer.IsTaken || game.Dialogs.GetLastDialog() is not null;

        static void AskToBuy() => StoreWindow.Ask(new StoreProduct("any", "Any", "", 1, "USD"), static _ => { });
    }

    /// <summary>Also when whoever hears the answer fails.</summary>
    [Theory]
    [Provokes("Operation is not valid")]
    [InlineData("Positive", AlertCloseResult.Positive)]
    [InlineData("Negative", AlertCloseResult.Negative)]
    [InlineData(null, AlertCloseResult.Negative)]
    public void A_question_is_answered_once_and_closes(string? button, AlertCloseResult expected)
    {
        using var game = new ViewWorld();
        var answers = new List<(AlertCloseResult, object?)>();
        game.Send(NotificationType.ShowAlert, new ShowAlertNotificationParams
        {
            AlertType = AlertDialogType.YesNo,
            Payload = 7,
            CloseDelegate = (result, payload) =>
            {
                answers.Add((result, payload));
                throw new InvalidOperationException();
            },
        });
        game.Frames(20);
        var layer = game.Container.DialogsLayer!;
        var clicked = button is null ? layer.GetChild(0).Owner : layer.GetChild(1).Owner.FindDeep(button)!;
        clicked.Get<Button>()!.Click();
        clicked.Get<Button>()!.Click();
        layer.GetChild(1).Owner.FindDeep("Positive")!.Get<Button>()!.Click();
        Assert.Equal([(expected, (object?)7)], answers);
        game.Frames(30);
        Assert.Empty(layer.Children);
    }

    [Fact]
    public void A_waiting_alert_ignores_clicks_beside_it()
    {
        using var game = new ViewWorld();
        game.Send(NotificationType.ShowAlert, new ShowAlertNotificationParams { AlertType = AlertDialogType.None });
        game.Frames(20);
        game.Container.DialogsLayer!.GetChild(0).Get<Button>()!.Click();
        game.Frames(20);
        Assert.NotNull(game.Dialogs.GetOpenedDialogByName(ViewName.AlertDialog));
    }

    [Theory]
    [InlineData(0.2f, true, null)]
    [InlineData(0.7f, false, null)]
    [InlineData(0f, false, NotificationCloseResult.Positive)]
    public void A_toast_is_tapped_or_pushed_aside(float way, bool stays, NotificationCloseResult? expected)
    {
        using var game = new ViewWorld();
        NotificationCloseResult? answer = null;
        game.Send(NotificationType.ShowNotification, new ShowNotificationParams { Title = "A", CloseDelegate = (result, _) => answer = result });
        game.Frames(20);
        var toast = (RectTransform)game.Container.NotificationLayer!.GetChild(0);
        var middle = toast.ToWorld(new Vector3((toast.Min + toast.Max) / 2, 0));
        var from = new Vector2(middle.X, middle.Y);
        var input = game.World.Module<InputModule>().Played;
        if (way == 0)
            input.Click(from);
        else
            input.Drag(from, from + new Vector2(toast.Size.X * way, 0));
        game.Frames(40);
        Assert.Equal(stays, toast.Exists());
        Assert.Equal(expected, answer);
        game.Frames(400);
        Assert.Equal(stays ? NotificationCloseResult.Negative : expected, answer);
    }

    [Theory]
    [InlineData(1920, 1080)]
    [InlineData(1920, 1200)]
    [InlineData(1600, 1200)]
    [InlineData(2560, 1080)]
    public void Around_a_scope_nothing_shows_and_its_rim_is_whole(int width, int height)
    {
        using var game = new ViewWorld();
        game.World.Module<CameraModule>().PixelSize = new Vector2(width, height);
        game.Frames(2);
        var scope = game.World.Content.Load<SceneObject>("Ui/Match/Sights")!.FindDeep("Scope")!.Copy(game.Container.ScreensLayer);
        scope.SetActive(true);
        game.Frames(2);
        var screen = game.World.Module<CameraModule>().ScreenSize;
        foreach (var share in (Vector2[])[new(0, 0), new(0.5f, 0), new(1, 0), new(0, 0.5f), new(1, 0.5f), new(0, 1), new(0.5f, 1), new(1, 1)])
        {
            var point = Vector2.Clamp(screen * share, Vector2.One, screen - Vector2.One);
            Assert.True(scope.Transform.Children.Any(part => part.Get<Image>() is not null && ((RectTransform)part.Transform).ContainsScreenPoint(point)), $"the world shows at {point}");
        }
        var ring = (RectTransform)scope.FindDeep("Ring")!.Transform;
        Assert.InRange(ring.ToWorld(new Vector3(ring.Max, 0)).Y, 0, screen.Y + 0.5f);
    }

    [Fact]
    public void A_toast_stays_where_it_is_while_others_come_and_go()
    {
        using var game = new ViewWorld();
        var isWanted = true;
        Ask("Ann", () => isWanted);
        Ask("Bob", static () => true);
        game.Frames(20);
        var (ann, bob) = (PlaceOf("Ann"), PlaceOf("Bob"));
        Assert.True(ann.Y > bob.Y + 100);
        isWanted = false;
        game.Frames(300);
        Assert.Equal(bob, PlaceOf("Bob"));
        Ask("Cid", static () => true);
        game.Frames(20);
        Assert.Equal([ann, bob], [PlaceOf("Cid"), PlaceOf("Bob")]);

        // Nobody accepts by another button than the left one.
        game.World.Module<InputModule>().Played.MoveTo(bob).Press(MouseButton.Right).Release(MouseButton.Right);
        game.Frames(20);
        Assert.True(Find("Bob").IsAsking);

        void Ask(string sender, Func<bool> isOpen) => game.Send(
            NotificationType.ShowNotification, new ShowNotificationParams { Sender = sender, Title = sender, NotificationType = NotificationDialogType.Ok, IsOpen = isOpen });

        NotificationDialog Find(string sender) => game.World.FindAll<NotificationDialog>().First(toast => toast.Sender == sender);

        Vector2 PlaceOf(string sender)
        {
            var rect = (RectTransform)Find(sender).Transform;
            var middle = rect.ToWorld(new Vector3((rect.Min + rect.Max) / 2, 0));
            return new Vector2(middle.X, middle.Y);
        }
    }

    [Fact]
    public void A_toast_makes_way_for_a_panel_and_comes_back_unless_the_pointer_lies_on_it()
    {
        using var game = new ViewWorld();
        var panel = (RectTransform)Canvas.Make("Panel").Transform;
        (panel.AnchorMin, panel.AnchorMax, panel.SizeDelta) = (Vector2.Zero, Vector2.One, new Vector2(-1000, 0));
        panel.AnchoredPosition = new Vector2(500, 0);
        game.Container.NotificationLayer!.Get<ToastColumn>()!.Panel = panel;
        panel.Owner.SetActive(false);
        game.Send(NotificationType.ShowNotification, new ShowNotificationParams { Title = "A" });
        game.Frames(20);
        var toast = (RectTransform)game.Container.NotificationLayer!.GetChild(0);
        var home = Middle();

        panel.Owner.SetActive(true);
        game.Frames(2);
        var aside = Middle();
        Assert.True(aside.X < home.X - 300, $"{aside} beside {home}");

        var input = game.World.Module<InputModule>().Played;
        input.MoveTo(aside);
        game.Frames(2);
        panel.Owner.SetActive(false);
        game.Frames(40);
        Assert.Equal(aside, Middle());
        input.MoveTo(Vector2.Zero);
        game.Frames(40);
        Assert.Equal(home, Middle());

        // Another screen opens over the panel.
        panel.Owner.SetActive(true);
        game.Frames(2);
        Assert.Equal(aside, Middle());
        var screen = Canvas.Make("Screen", order: 1);
        screen.Owner.Add<Image>();
        game.Frames(40);
        Assert.Equal(home, Middle());

        Vector2 Middle()
        {
            var middle = toast.ToWorld(new Vector3((toast.Min + toast.Max) / 2, 0));
            return new Vector2(middle.X, middle.Y);
        }
    }

    [Fact]
    public void Four_toasts_leave_room_for_the_game_and_the_others_wait()
    {
        using var game = new ViewWorld();
        var isWanted = true;
        Tell("Ann", "asks", () => isWanted);
        Tell("Ann", "takes it back");
        Tell("Ann", "asks again");
        foreach (var sender in new[] { "Bob", "Cid", "Dee", "Eve", null, null })
            Tell(sender, "is online");
        Tell("Fay", "asks", static () => false);
        Assert.Equal(["Dee is online", "Cid is online", "Bob is online", "Ann asks"], Read());
        // A question that is over goes no sooner than other words, or the next one would follow at once.
        isWanted = false;
        game.Frames(200);
        Assert.Equal(["Dee is online", "Cid is online", "Bob is online", "Ann asks"], Read());
        Assert.DoesNotContain(game.World.FindAll<NotificationDialog>(), static toast => toast.IsAsking);
        game.Frames(150);
        Assert.Equal([" is online", " is online", "Eve is online", "Ann asks again"], Read());
        game.Frames(350);
        Assert.Empty(Read());
        for (var stranger = 0; stranger < 40; stranger++)
            Tell($"stranger {stranger}", "asks", static () => true);
        Tell("Ann", "is online");
        for (var time = 0; time < 16 && !Read().Contains("Ann is online"); time++)
            game.Frames(50);
        Assert.Contains("Ann is online", Read());

        void Tell(string? sender, string body, Func<bool>? isOpen = null) => game.Send(NotificationType.ShowNotification, new ShowNotificationParams
        {
            Sender = sender,
            Title = sender,
            Body = body,
            NotificationType = isOpen is null ? NotificationDialogType.None : NotificationDialogType.Ok,
            IsOpen = isOpen,
        });

        IEnumerable<string> Read() => game.Container.NotificationLayer!.Children.Select(static child => child.Get<NotificationDialog>()).OfType<NotificationDialog>()
            .Select(static toast => $"{toast.titleTextField!.Text} {toast.bodyTextField!.Text}");
    }

    [Fact]
    public void A_toast_about_what_goes_on_stays_until_that_is_over()
    {
        using var game = new ViewWorld();
        var goesOn = true;
        game.Send(NotificationType.ShowNotification, new ShowNotificationParams { Title = "A", IsOpen = () => goesOn });
        game.Frames(1000);
        Assert.NotNull(game.World.Find<NotificationDialog>());
        goesOn = false;
        game.Frames(30);
        Assert.Null(game.World.Find<NotificationDialog>());
    }

    [Theory]
    [InlineData(NotificationDialogType.Ok, false)]
    [InlineData(NotificationDialogType.None, true)]
    public void A_question_goes_with_the_scene_in_which_it_was_asked(NotificationDialogType type, bool stays)
    {
        using var game = new ViewWorld(("Scenes/Order.txt", "Preloader\nNext\n"), ("Scenes/Next.xml", "<Scene/>"));
        game.World.Keep(game.Container.Owner);
        game.Send(NotificationType.ShowNotification, new ShowNotificationParams { Title = "A", NotificationType = type });
        game.Frames(20);
        game.World.LoadScene("Next");
        game.Frames(40);
        Assert.Equal(stays, game.Container.NotificationLayer!.Owner.GetInChildren<NotificationDialog>() is not null);
    }
}
