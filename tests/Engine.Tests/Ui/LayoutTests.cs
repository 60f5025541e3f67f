using System.Numerics;

namespace Sixfold.Engine.Tests;

public sealed class LayoutTests
{
    [Fact]
    public void A_row_shares_out_its_room()
    {
        using var test = new UiWorld();
        var row = test.Rect("Row", 600, 100);
        var layout = row.Owner.Add<HorizontalLayout>();
        (layout.Spacing, layout.Padding) = (10, new Vector4(20, 0, 30, 0));
        var icon = test.Rect("Icon", 50, 50, row);
        var text = test.Rect("Text", 50, 50, row);
        text.Owner.Add<LayoutElement>().FlexibleWidth = 1;
        var value = test.Rect("Value", 80, 50, row);
        test.World.Step(0.02f);
        Assert.Equal([(20, 50), (80, 400), (490, 80)], Places());

        value.Owner.SetActive(false);
        Canvas.LayOutNow();
        Assert.Equal([(20, 50), (80, 490)], Places()[..2]);

        icon.SizeDelta = new Vector2(100, 50);
        layout.Alignment = Alignment.BottomLeft;
        test.World.Step(0.02f);
        Assert.Equal([(20, 100), (130, 440)], Places()[..2]);
        Assert.Equal(row.ToWorld(new Vector3(row.Min, 0)).Y, icon.ToWorld(new Vector3(icon.Min, 0)).Y, 0.01f);

        (int, int)[] Places() => [.. new[] { icon, text, value }.Select(r => ((int)MathF.Round(r.ToWorld(new Vector3(r.Min, 0)).X - row.ToWorld(new Vector3(row.Min, 0)).X), (int)MathF.Round(r.Size.X)))];
    }

    [Theory]
    [InlineData(1920, 1080, 2520)]
    [InlineData(3840, 1080, 3306)]
    [InlineData(1080, 1920, 5055)]
    public void A_background_covers_the_widest_and_the_highest_screen_in_its_shape(int width, int height, int expected)
    {
        using var test = new UiWorld();
        test.World.Module<CameraModule>().PixelSize = new Vector2(width, height);
        var picture = test.Rect("Picture", 2520, 1418);
        picture.Owner.Add<CoverScreen>();
        test.World.Step(0.02f);
        Assert.Equal((expected, 2520 / 1418f), (MathF.Floor(picture.Size.X), picture.Size.X / picture.Size.Y));

        // The window is drawn back to its usual shape.
        test.World.Module<CameraModule>().PixelSize = new Vector2(1920, 1080);
        test.World.Step(0.02f);
        Assert.Equal(new Vector2(2520, 1418), picture.Size);
    }

    [Fact]
    public void A_long_text_leaves_the_sign_beside_it_its_size()
    {
        using var test = new UiWorld();
        var row = (RectTransform)test.Put<Button>("Ui/Button").Transform;
        var (icon, label) = (row.Owner.FindDeep("Icon")!, row.Owner.FindDeep("Label")!.Get<Label>()!);
        icon.SetActive(true);
        label.Text = "More than there is room";
        test.World.Step(0.02f);
        Assert.Equal(40, ((RectTransform)icon.Transform).Size.X);
        Assert.True(label.ShownSize < label.MaxSize && label.TextSize.X < row.Size.X - 99);
    }

    [Fact]
    public void A_long_name_ends_before_the_number_beside_it()
    {
        using var test = new UiWorld();
        var row = test.Put<Button>("Ui/ListRow").Owner;
        var (name, value) = (row.FindDeep("Label")!.Get<Label>()!, row.FindDeep("Value")!.Get<Label>()!);
        (name.Text, value.Text) = ("A name that goes on for longer than any row has room", "1234");
        test.World.Step(0.02f);
        Assert.True(value.Rect.Size.X >= value.TextSize.X);
        Assert.True(name.Rect.Position.X + name.Rect.Max.X < value.Rect.Position.X + value.Rect.Min.X);
    }

    [Fact]
    public void A_box_grows_with_the_text_inside_a_list_inside_it()
    {
        using var test = new UiWorld();
        var box = test.Rect("Box", 300, 10);
        box.Owner.Add<VerticalLayout>().Padding = new Vector4(10);
        box.Owner.Add<FitContent>().Height = FitMode.Preferred;
        var list = test.Rect("List", 10, 10, box);
        list.Owner.Add<VerticalLayout>().ExpandsWidth = true;
        var label = test.Rect("Label", 10, 10, list).Owner.Add<Label>();
        label.Text = "One line";
        test.World.Step(0.02f);
        var one = box.Size.Y - 20;
        label.Text = "Many words that need far more than a single line of this narrow box";
        test.World.Step(0.02f);
        Assert.True(label.LineCount >= 3);
        Assert.Equal(one * label.LineCount, box.Size.Y - 20, 3f);
        Assert.True(label.Rect.Size.X <= 280);
    }

    [Fact]
    public void What_lies_below_a_label_that_asks_for_more_than_its_words_keeps_its_height()
    {
        using var test = new UiWorld();
        var box = test.Rect("Box", 300, 10);
        box.Owner.Add<VerticalLayout>();
        box.Owner.Add<FitContent>().Height = FitMode.Preferred;
        var list = test.Rect("List", 10, 10, box);
        list.Owner.Add<VerticalLayout>();
        var label = test.Rect("Label", 10, 10, list).Owner.Add<Label>();
        label.Text = "One line";
        label.Owner.Add<LayoutElement>().MinHeight = 200;
        var button = test.Rect("Button", 300, 80, list);
        test.World.Step(0.02f);
        Assert.Equal((280, 80), (box.Size.Y, button.Size.Y));
    }

    [Fact]
    public void A_grid_breaks_where_the_row_is_full()
    {
        using var test = new UiWorld();
        var rect = test.Rect("Grid", 350, 10);
        var grid = rect.Owner.Add<GridLayout>();
        (grid.CellSize, grid.Spacing) = (new Vector2(100, 50), new Vector2(10));
        rect.Owner.Add<FitContent>().Height = FitMode.Preferred;
        var cells = Enumerable.Range(0, 7).Select(i => test.Rect($"{i}", 1, 1, rect)).ToArray();
        test.World.Step(0.02f);
        Assert.Equal(170, rect.Size.Y);
        Assert.Equal(new Vector2(110, -60), cells[4].AnchoredPosition - cells[0].AnchoredPosition);

        grid.FillsRows = true;
        test.World.Step(0.02f);
        Assert.Equal((110, 350), (cells[0].Size.X, cells[2].ToWorld(new Vector3(cells[2].Max, 0)).X - cells[0].ToWorld(new Vector3(cells[0].Min, 0)).X));
    }

    [Fact]
    public void What_follows_its_parent_follows_a_new_one_too()
    {
        using var test = new UiWorld();
        var (small, large) = (test.Rect("Small", 100, 100), test.Rect("Large", 500, 300));
        var outer = test.Rect("Outer", 0, 0, small);
        (outer.AnchorMin, outer.AnchorMax) = (Vector2.Zero, Vector2.One);
        var inner = test.Rect("Inner", -20, -20, outer);
        (inner.AnchorMin, inner.AnchorMax) = (Vector2.Zero, Vector2.One);
        Assert.Equal(new Vector2(80), inner.Size);
        outer.SetParent(large, keepWorldPlace: false);
        Assert.Equal(new Vector2(480, 280), inner.Size);
    }

    [Fact]
    public void A_view_with_an_order_of_its_own_fills_what_it_is_hung_into()
    {
        using var test = new UiWorld();
        var panel = test.Rect("Panel", 600, 400);
        var template = test.World.Content.Load<SceneObject>("Ui/Panel")!.Copy();
        var rect = (RectTransform)template.Transform;
        (rect.AnchorMin, rect.AnchorMax, rect.AnchoredPosition, rect.SizeDelta) = (Vector2.Zero, Vector2.One, Vector2.Zero, Vector2.Zero);
        template.Add<Canvas>().OverridesOrder = true;
        Assert.Equal(new Vector2(1920, 1080), rect.Size);

        rect.SetParent(panel, keepWorldPlace: false);

        Assert.Equal((new Vector2(600, 400), panel.Position), (rect.Size, rect.Position));
    }

    [Fact]
    public void A_canvas_and_the_flat_camera_that_sees_it_agree_on_places()
    {
        using var test = new UiWorld();
        var camera = new SceneObject("Eye").Add<Camera>();
        camera.orthographicSize = 5;
        Canvas.Make("Seen").Camera = camera;
        var place = camera.WorldToScreen(new Vector3(300, 200, 0));
        Assert.True(Vector2.Distance(new Vector2(300, 200), new Vector2(place.X, place.Y)) < 0.01f, place.ToString());
    }

    [Fact]
    public void Places_on_the_screen_are_reference_pixels_whatever_the_window()
    {
        using var test = new UiWorld();
        test.World.Module<CameraModule>().PixelSize = new Vector2(2880, 2160);
        test.World.Step(0.02f);
        var corner = test.Rect("Corner", 100, 100);
        (corner.AnchorMin, corner.AnchorMax, corner.Pivot, corner.AnchoredPosition) = (Vector2.One, Vector2.One, Vector2.One, Vector2.Zero);
        var screen = test.World.Module<CameraModule>().ScreenSize;
        Assert.Equal(1920f * 1080, screen.X * screen.Y, 10f);
        Assert.Equal(4f / 3, screen.X / screen.Y, 0.001f);
        Assert.True(Vector3.Distance(new Vector3(screen, 0), corner.ToWorld(new Vector3(corner.Max, 0))) < 0.01f);
    }

    [Theory]
    [InlineData(3840, 1080)]
    [InlineData(600, 1080)]
    public void No_window_is_too_low_or_narrow_for_a_view(int width, int height)
    {
        using var test = new UiWorld();
        test.World.Module<CameraModule>().PixelSize = new Vector2(width, height);
        var screen = test.World.Module<CameraModule>().ScreenSize;
        Assert.True(screen is { X: > 1599, Y: > 929 }, screen.ToString());
        Assert.Equal((float)width / height, screen.X / screen.Y, 0.001f);
    }
}
