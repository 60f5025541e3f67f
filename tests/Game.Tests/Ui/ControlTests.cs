using System.Numerics;
using Sixfold.Engine;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Tests.Ui;

public sealed class ControlTests
{
    [Fact]
    public void A_stepper_stops_at_its_ends()
    {
        using var game = new ViewWorld(("Shown.xml", "<Use template='Ui/Stepper' Value='95' Step='3' Suffix=' %'/>"));
        var stepper = Show<NumericStepper>(game);
        var changes = 0;
        stepper.OnValueChanged.Add(() => changes++);
        var shown = new List<string>();
        for (var i = 0; i < 3; i++)
        {
            stepper.UpNumberButton!.Click();
            shown.Add(stepper.ValueText!.Text);
        }
        Assert.Equal(["98 %", "100 %", "100 %"], shown);
        Assert.Equal(2, changes);
    }

    [Fact]
    public void A_panel_folds_and_unfolds()
    {
        using var game = new ViewWorld();
        var panel = game.World.Content.Load<StateablePanel>("Ui/FoldingPanel")!.Copy(game.Container.ScreensLayer);
        var sheet = (RectTransform)panel.Owner.FindDeep("Sheet")!.Transform;
        var closed = sheet.Size.Y;
        panel.Owner.FindDeep("Unfold")!.Get<Button>()!.Click();
        Assert.Equal(closed + 88, sheet.Size.Y);
        Assert.True(panel.Owner.FindDeep("Content")!.IsActive);
        panel.Owner.FindDeep("Fold")!.Get<Button>()!.Click();
        Assert.Equal(closed, sheet.Size.Y);
    }

    [Fact]
    public void A_cooldown_calls_back_once()
    {
        using var game = new ViewWorld(("Shown.xml", "<Use template='Ui/ButtonTimer'/>"));
        var timer = Show<ButtonTimer>(game);
        var calls = 0;
        timer.StartTimer(1, () => calls++);
        game.Frames(26);
        Assert.Equal("0.5", timer._timerText!.Text);
        game.Frames(40);
        Assert.Equal((1, false), (calls, timer.Owner.IsActive));
        timer.StartTimer(1);
        timer.ForceStop(withCallBack: false);
        game.Frames(60);
        Assert.Equal(1, calls);
    }

    [Fact]
    public void A_carousel_settles_on_the_page_it_is_told()
    {
        using var game = new ViewWorld(("Shown.xml", """
            <Use template='Ui/Carousel' initOnStart='true'>
              <Use template='Gallery/Page'/><Use template='Gallery/Page'/><Use template='Gallery/Page'/>
            </Use>
            """));
        var carousel = Show<ScrollPageController>(game);
        game.Frames(60);
        Assert.Equal(0, PageInTheMiddle());
        Assert.False(carousel.leftButton!.Owner.IsActive);

        var seen = new List<int>();
        for (var i = 0; i < 6; i++)
        {
            carousel.GoToNextPage(isPingPongType: true);
            seen.Add(carousel.currentPageIndex);
        }
        Assert.Equal([1, 2, 1, 0, 1, 2], seen);
        game.Frames(60);
        Assert.Equal(2, PageInTheMiddle());
        Assert.True(carousel.contentForPageButton!.GetChild(2).Get<Toggle>()!.IsOn);

        // Chosen by hand while the slideshow ran backwards.
        carousel.GoToNextPage(isPingPongType: true);
        carousel.GoToItem(0);
        carousel.GoToNextPage(isPingPongType: true);
        Assert.Equal(1, carousel.currentPageIndex);

        game.Frames(60);
        var middle = carousel.scroll!.Viewport.Position;
        game.World.Module<InputModule>().Played.Drag(new Vector2(middle.X, middle.Y), new Vector2(middle.X + 400, middle.Y), 15);
        game.Frames(80);
        Assert.Equal((0, 0), (carousel.currentPageIndex, PageInTheMiddle()));

        // The page that has the keys stays.
        var button = game.World.Content.Load<SceneObject>("Ui/Button")!.Copy(carousel.scroll.Content.GetChild(0));
        game.Frames(3);
        game.World.Module<InputModule>().Played.Strike(Key.Tab);
        game.Frames(3);
        Assert.Same(button, game.World.Module<PointerModule>().Focused);
        carousel.GoToNextPage(isPingPongType: true);
        Assert.Equal(0, carousel.currentPageIndex);

        carousel.RemoveItemFromList(0);
        Assert.Equal((2, 0), (carousel.ItemsCount, carousel.currentPageIndex));

        int PageInTheMiddle()
        {
            var pages = carousel.scroll!.Content.Children;
            return pages.ToList().FindIndex(page => MathF.Abs(page.Position.X - carousel.scroll.Viewport.Position.X) < 3);
        }
    }

    [Fact]
    public void A_bubble_opens_once_and_goes_with_the_next_touch()
    {
        using var game = new ViewWorld(("Shown.xml", "<Object name='Thing' rect='center 88 88'><Popup description='Just a text' pivotPosition='BottomCenter' popupPrefab='Ui/Popup'/></Object>"));
        var popup = Show<Popup>(game);
        popup.OnShowPopup();
        popup.OnShowPopup();
        game.Frames(30);
        var bubble = Assert.Single(game.World.FindAll<PopupController>());
        Assert.Equal((1, "Just a text"), (bubble.canvasGroup!.Alpha, bubble.descriptionText!.Text));
        Assert.Equal(new Vector3(0, 30, 0), bubble.Transform.LocalPosition);

        game.World.Module<InputModule>().Played.Click(new Vector2(5, 5));
        game.Frames(30);
        Assert.Empty(game.World.FindAll<PopupController>());
        popup.OnShowPopup();
        Assert.Single(game.World.FindAll<PopupController>());

        // Whoever uses keys goes on by them.
        game.World.Content.Load<SceneObject>("Ui/Button")!.Copy(popup.Transform.Parent);
        game.Frames(30);
        game.World.Module<InputModule>().Played.Strike(Key.Tab);
        game.Frames(30);
        Assert.Empty(game.World.FindAll<PopupController>());
        popup.OnShowPopup();

        // Hidden with its screen, it is not there when that comes back.
        game.Frames(10);
        popup.Owner.SetActive(false);
        game.Frames(2);
        popup.Owner.SetActive(true);
        Assert.Empty(game.World.FindAll<PopupController>());
        popup.OnShowPopup();
        game.Frames(30);
        Assert.Equal(1, Assert.Single(game.World.FindAll<PopupController>()).canvasGroup!.Alpha);
    }

    [Theory]
    [InlineData("left")]
    [InlineData("right")]
    public void A_bubble_stays_in_the_window_and_points_at_its_thing(string side)
    {
        using var game = new ViewWorld(("Shown.xml", $"<Object name='Thing' rect='{side} 88 88'><Popup description='Just a text' pivotPosition='BottomCenter' popupPrefab='Ui/Popup'/></Object>"));
        var popup = Show<Popup>(game);
        popup.OnShowPopup();
        game.Frames(30);
        var bubble = Assert.Single(game.World.FindAll<PopupController>());
        var rect = (RectTransform)bubble.Transform;
        Assert.InRange(rect.ToWorld(new Vector3(rect.Min, 0)).X, 1, game.World.Module<CameraModule>().ScreenSize.X - rect.Size.X - 1);
        Assert.Equal(popup.Transform.Position.X, bubble.arrow!.Position.X, 0.1f);
    }

    [Fact]
    public void A_listener_hears_what_happens_to_its_rectangle()
    {
        using var game = new ViewWorld(("Shown.xml", """
            <Object name="Group" rect="center 400 400">
              <CanvasGroup/><ClipPlayer playsOnEnable="false" clip="Ui/Motion/ToastIn"/>
              <Object name="Thing" rect="center 88 88"><UIBehaviourEventListener/></Object>
            </Object>
            """));
        var group = game.World.Content.Load<SceneObject>("Shown")!.Copy(game.Container.ScreensLayer);
        var listener = group.GetInChildren<UIBehaviourEventListener>()!;
        var heard = new List<string>();
        listener.RectTransformDimensionsChange += _ => heard.Add("size");
        listener.BeforeTransformParentChanged += told => heard.Add($"leaves {told.Transform.Parent!.Owner.Name}");
        listener.TransformParentChanged += told => heard.Add($"joins {told.Transform.Parent!.Owner.Name}");
        listener.DidApplyAnimationProperties += _ => heard.Add("animation");
        listener.CanvasGroupChanged += _ => heard.Add("group");
        listener.CanvasHierarchyChanged += _ => heard.Add("canvas");

        game.Frames(2);
        listener.SelfRectTransform!.SetSize(new Vector2(100, 50));
        group.Get<CanvasGroup>()!.Alpha = 0.5f;
        game.Frames(2);
        Assert.Equal(["size", "group"], heard);
        heard.Clear();
        group.Get<ClipPlayer>()!.Play();
        game.Frames(1);
        Assert.Contains("animation", heard);
        game.Frames(20);
        heard.Clear();
        listener.Transform.SetParent(Canvas.Make("Other").Transform);
        game.Frames(2);
        Assert.Equal(["leaves Group", "joins Other", "canvas"], heard.Where(news => news is not ("size" or "group" or "animation")));
    }

    [Theory]
    [InlineData("https://example.org/rules?a=1", true)]
    [InlineData("http://example.org", true)]
    [InlineData("file:///etc/passwd", false)]
    [InlineData("/usr/bin/xcalc", false)]
    [InlineData("steam://run/1", false)]
    public void Only_web_addresses_open(string link, bool opens) => Assert.Equal(opens, TextProLinkClickHandler.IsWebAddress(link));

    private static T Show<T>(ViewWorld game) where T : Component =>
        game.World.Content.Load<SceneObject>("Shown")!.Copy(game.Container.ScreensLayer).Get<T>()!;
}
