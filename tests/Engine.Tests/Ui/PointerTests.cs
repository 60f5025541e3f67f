using System.Numerics;

namespace Sixfold.Engine.Tests;

public sealed class PointerTests
{
    [Fact]
    public void The_topmost_thing_that_is_open_takes_the_click()
    {
        using var test = new UiWorld();
        var clicks = "";
        var below = test.Put<Button>("Ui/Button");
        below.OnClick.Add(() => clicks += "below ");
        var above = test.Put<Button>("Ui/Button");
        above.OnClick.Add(() => clicks += "above ");
        var group = above.Owner.Add<CanvasGroup>();

        Click();
        group.Interactable = false;
        Click();
        group.BlocksInput = false;
        Click();
        (group.BlocksInput, group.Interactable, group.Alpha) = (true, true, 0);
        Click();
        below.Owner.Add<Canvas>().OverridesOrder = true;
        below.Owner.Get<Canvas>()!.Order = 5;
        Click();
        below.Owner.SetActive(false);
        Click();
        Assert.Equal("above below above below above ", clicks);

        void Click()
        {
            test.World.Step(0.02f);
            test.Played.Click(new Vector2(960, 540));
            test.Play();
        }
    }

    [Fact]
    public void A_double_click_means_only_what_its_first_half_was_for()
    {
        using var test = new UiWorld();
        test.World.Module<PointerModule>().DoubleClickSeconds = 0.25;
        var (clicks, taps, isSlow) = ("", 0, false);
        test.World.Module<InputModule>().FingerTap += _ => taps++;
        var behind = test.Put<Button>("Ui/Button");
        behind.OnClick.Add(() => clicks += "behind ");
        var window = test.Put<Button>("Ui/Button");
        window.OnClick.Add(() =>
        {
            clicks += "window ";
            window.Owner.SetActive(clicks.Length < 10);
            isSlow = !window.Owner.IsActive;
        });

        // The first click leaves the window there, the second takes it away, and the third still belongs to that one.
        Click(960);
        Click(960);
        Click(960);
        Assert.Equal(("window window ", 1), (clicks, taps));
        Click(930);
        test.Play(more: 15);
        Click(930);
        Assert.Equal(("window window behind behind ", 3), (clicks, taps));

        void Click(float x)
        {
            test.Played.Click(new Vector2(x, 540));
            test.Play(more: 0);
            // What comes in sight may take its time.
            test.World.Step(isSlow ? 0.5f : 0.02f);
            isSlow = false;
        }
    }

    [Fact]
    public void A_mask_hides_from_pointers_too()
    {
        using var test = new UiWorld();
        var window = test.Rect("Window", 200, 200);
        window.Owner.Add<Mask>();
        var inside = test.Rect("Inside", 800, 800, window);
        inside.Owner.Add<Image>();
        test.World.Step(0.02f);
        var pointers = test.World.Module<PointerModule>();
        Assert.Same(inside.Owner, pointers.Pick(new Vector2(1050, 540)));
        Assert.Null(pointers.Pick(new Vector2(1070, 540)));
    }

    [Fact]
    public void Fingers_press_drag_and_tap()
    {
        using var test = new UiWorld();
        var input = test.World.Module<InputModule>();
        var said = new List<string>();
        Action<Finger>? once = null;
        once = finger =>
        {
            said.Add($"down {finger.Id}");
            input.FingerDown -= once;
        };
        input.FingerDown += once;
        input.FingerUp += finger => said.Add($"up {finger.Id} {finger.Position.X}");
        input.FingerTap += finger => said.Add($"tap {finger.Id}");

        test.Played.Tap(new Vector2(10, 10), finger: 4).Touch(0, new Vector2(20, 20)).Touch(1, new Vector2(90, 90)).Touch(0, new Vector2(60, 20)).Lift(0).Lift(1);
        test.Play();
        test.Played.Click(new Vector2(30, 30));
        test.Play();
        Assert.Equal(["down 4", "up 4 10", "tap 4", "up 0 60", "up 1 90", "tap 1", "up -1 30", "tap -1"], said);
    }

    [Fact]
    public void A_captured_pointer_looks_around_and_presses_nothing()
    {
        using var test = new UiWorld();
        var clicks = 0;
        test.Put<Button>("Ui/Button").OnClick.Add(() => clicks++);
        var input = test.World.Module<InputModule>();
        test.Played.MoveTo(new Vector2(100, 100)).MoveTo(new Vector2(900, 500));
        test.Play(more: 0);
        input.IsPointerCaptured = true;
        Assert.Equal(Vector2.Zero, input.PointerDelta);
        test.Played.MoveTo(new Vector2(940, 540)).MoveTo(new Vector2(960, 540));
        test.Play(more: 0);
        Assert.Equal(new Vector2(20, 0), input.PointerDelta);
        test.Played.Press();
        test.Play(more: 0);
        Assert.True(input.IsPressed(MouseButton.Left));
        test.Played.Release();
        test.Play();
        Assert.Equal(0, clicks);
        Assert.Empty(input.Fingers);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_press_that_began_on_the_other_side_of_a_capture_clicks_nothing(bool isCapturedFirst)
    {
        using var test = new UiWorld();
        var heard = 0;
        test.Put<Button>("Ui/Button").OnClick.Add(() => heard++);
        var input = test.World.Module<InputModule>();
        input.FingerTap += _ => heard++;
        input.IsPointerCaptured = isCapturedFirst;
        test.Played.MoveTo(new Vector2(960, 540)).Press();
        test.Play();

        input.IsPointerCaptured = !isCapturedFirst;
        test.Play();
        test.Played.Release();
        test.Play();

        Assert.Equal(0, heard);
    }

    /// <summary>The window's library then lets all buttons go. A game that rests meanwhile sees it only when the player is back.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_press_that_ends_because_the_player_goes_to_another_window_clicks_nothing(bool isBack)
    {
        using var test = new UiWorld();
        var heard = 0;
        test.Put<Button>("Ui/Button").OnClick.Add(() => heard++);
        test.World.Module<InputModule>().FingerTap += _ => heard++;
        test.Played.MoveTo(new Vector2(960, 540)).Press();
        test.Play();

        test.World.TellFocus(false);
        if (isBack)
            test.World.TellFocus(true);
        test.Played.Release();
        test.Play();
        Assert.Equal(0, heard);

        test.Played.Press().Release();
        test.Play();
        Assert.Equal(2, heard);
    }

    [Fact]
    public void A_pointer_that_comes_free_is_where_it_lies_before_it_moves()
    {
        using var test = new UiWorld();
        var input = test.World.Module<InputModule>();
        test.Played.MoveTo(new Vector2(100, 100));
        test.Play();
        input.IsPointerCaptured = true;
        test.Played.MoveTo(new Vector2(960, 540));
        test.Play();

        input.IsPointerCaptured = false;
        test.Play();

        Assert.Equal(new Vector2(960, 540), input.PointerPosition);
    }

    [Fact]
    public void A_canvas_in_the_world_is_clicked_where_the_camera_sees_it()
    {
        using var test = new UiWorld();
        var camera = new SceneObject("Eye").Add<Camera>();
        var board = test.Rect("Board", 400, 200);
        board.SetParent(null);
        board.Owner.Add<Canvas>().IsInWorld = true;
        (board.SizeDelta, board.Position, board.LocalScale) = (new Vector2(400, 200), new Vector3(1, 0, -5), new Vector3(0.005f));
        board.Owner.Add<Image>();
        test.World.Step(0.02f);
        var place = camera.WorldToScreen(board.ToWorld(new Vector3(190, 90, 0)));
        Assert.Same(board.Owner, test.World.Module<PointerModule>().Pick(new Vector2(place.X, place.Y)));
        Assert.Equal(190, board.ScreenToLocal(new Vector2(place.X, place.Y))!.Value.X, 0.1f);
        place = camera.WorldToScreen(board.ToWorld(new Vector3(210, 90, 0)));
        Assert.Null(test.World.Module<PointerModule>().Pick(new Vector2(place.X, place.Y)));
    }
}
