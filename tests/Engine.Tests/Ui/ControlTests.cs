/*
 * Plays keys, clicks, drags and touches to the controls of the UI and checks what they hold and
 * what they tell their listeners. A test puts controls into a UiWorld, queues input on Played, and
 * lets Play or World.Step run the frames in which it takes effect, so an assertion about input
 * belongs after them. Places are in the units of a canvas of 1920 by 1080 with y upwards and its
 * middle at (960, 540). Chat and Source at the end stand in for a game's own component and for the
 * data of a long list.
 */
using System.Numerics;

namespace Sixfold.Engine.Tests;

public sealed class ControlTests
{
    [Fact]
    public void Text_is_written_selected_and_cut_as_people_do()
    {
        using var test = new UiWorld();
        var input = test.Put<TextInput>("Ui/Input");
        // All three events write into one list, so that their order is checked as well as their
        // texts.
        var said = new List<string>();
        input.OnChange.Add(said.Add);
        input.OnSubmit.Add(text => said.Add("submit " + text));
        input.OnEndEdit.Add(text => said.Add("end " + text));
        input.Text = "Written";
        test.Played.Click(input.Owner).Type("!").Strike(Key.A, Key.LeftControl).Strike(Key.X, Key.LeftControl);
        test.Play();
        Assert.Equal(["Written", "Written!", ""], said);
        Assert.Equal("Written!", test.World.Module<InputModule>().Clipboard);

        // As on a Mac.
        test.Played.Strike(Key.V, Key.LeftCommand);
        test.Play();
        Assert.Equal("Written!", input.Text);
        input.Text = "";

        input.CharacterLimit = 6;
        // Left puts the caret before the b, so c and the blank go between: "ac b". The bell
        // character is dropped. Home and Delete take the a away, and Enter ends the editing, so
        // "lost" goes nowhere.
        test.Played.Type("ab👩‍🚀").Strike(Key.Left).Type("c\u0007\n").Strike(Key.Home).Strike(Key.Delete).Strike(Key.Enter).Type("lost");
        test.Play();
        // The astronaut is five characters long and has no room; a line break becomes a blank.
        Assert.Equal("c b", input.Text);
        Assert.Equal(["submit c b", "end c b"], said[^2..]);
        Assert.False(input.IsFocused);

        // Characters that aren't shown would put the caret beside its place.
        input.Text = "a\u202Eb\u0085c\uFEFF";
        Assert.Equal("ab c", input.Text);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void The_key_that_opens_a_field_is_not_written_in_it_nor_the_one_that_ends_it_a_command(bool asksFirst)
    {
        using var test = new UiWorld();
        // The two cases differ in whether the chat or the field is added first, since the result
        // must not depend on which of them sees the key first in a frame.
        var chat = asksFirst ? new SceneObject("Chat").Add<Chat>() : null;
        var input = test.Put<TextInput>("Ui/Input");
        chat ??= new SceneObject("Chat").Add<Chat>();
        chat.input = input;
        var lines = new List<string>();
        input.OnSubmit.Add(lines.Add);

        // Chat opens the field at the first Enter. The second sends the text, and Chat must not
        // take it for a wish to open the field again.
        test.Played.Strike(Key.Enter).Type("hi").Strike(Key.Enter);
        test.Play();

        Assert.Equal(["hi"], lines);
        Assert.False(input.IsFocused);
    }

    [Fact]
    public void A_key_that_was_held_before_a_field_came_up_changes_nothing_in_it_until_it_is_struck_again()
    {
        using var test = new UiWorld();
        var input = test.Put<TextInput>("Ui/Input");
        input.Text = "Rook";
        // The key goes down while no field is being edited and isn't let go before StartEditing.
        test.Played.Down(Key.Backspace);
        test.Play();
        input.StartEditing();
        input.Select(4, 4);
        // Down without an Up before it is a repeat. Another key struck in between doesn't turn the
        // next repeat into a fresh press.
        test.Played.Down(Key.Backspace).Down(Key.LeftShift).Down(Key.Backspace);
        test.Play();
        Assert.Equal("Rook", input.Text);
        // After the Up, the first Down is a press and the second its repeat, which counts now:
        // "Rook" becomes "Roo", then "Ro".
        test.Played.Up(Key.Backspace).Down(Key.Backspace).Down(Key.Backspace);
        test.Play();
        Assert.Equal("Ro", input.Text);
    }

    [Fact]
    public void A_key_presses_no_button_that_something_lies_over()
    {
        using var test = new UiWorld();
        var presses = 0;
        test.Put<Button>("Ui/Button").OnClick.Add(() => presses++);
        test.Played.Strike(Key.Tab).Strike(Key.Enter);
        test.Play();
        // The image covers the whole canvas. The button stays focused from the Tab before, so the
        // first Enter has pressed it and the second must not.
        var over = test.Rect("Lock", 1920, 1080);
        over.Position = new Vector3(960, 540, 0);
        over.Owner.Add<Image>();
        test.Play();
        test.Played.Strike(Key.Enter);
        test.Play();
        Assert.Equal(1, presses);
    }

    [Theory]
    [InlineData(Key.Enter)]
    [InlineData(Key.KeypadEnter)]
    [InlineData(Key.Space)]
    public void A_press_does_one_thing_however_long_the_key_is_held(Key key)
    {
        using var test = new UiWorld();
        var input = test.World.Module<InputModule>();
        // The click itself checks that the button has used up the press: another taker in the same
        // frame gets nothing.
        test.Put<Button>("Ui/Button", 400).OnClick.Add(() => Assert.False(input.TakePress(key)));
        var choice = test.Put<DropDown>("Ui/DropDown");
        choice.AddOptions(["One", "Two"]);
        var field = test.Put<TextInput>("Ui/Input", 1500);
        var lines = 0;
        field.OnSubmit.Add(_ => lines++);

        // On a button it is no command for others.
        test.Played.Strike(Key.Tab).Down(key);
        // Three single frames with the key down: it still counts as held, but no longer as
        // pressed.
        test.World.Step(0.02f);
        test.World.Step(0.02f);
        test.World.Step(0.02f);
        Assert.Equal((true, false), (input.IsHeld(key), input.IsPressed(key)));
        test.Played.Up(key).Strike(Key.Tab);
        test.Play();

        // Its repeats neither close the list that it opened nor send what a field holds that came under it.
        test.Played.Down(key).Down(key);
        test.Play();
        Assert.True(choice.IsOpen);
        field.StartEditing();
        test.Played.Down(key).Down(key);
        test.Play();
        Assert.Equal((0, true), (lines, field.IsFocused));
        // Once the key was let go, a fresh Enter sends the text. The count of 1 shows that the
        // repeats before it sent nothing.
        test.Played.Up(key).Type("hi").Strike(Key.Enter);
        test.Play();
        Assert.Equal((1, false), (lines, field.IsFocused));
    }

    [Fact]
    public void One_toggle_of_a_group_is_on_whoever_switches_it()
    {
        using var test = new UiWorld();
        var group = test.Canvas.Owner.Add<ToggleGroup>();
        var toggles = new[] { 200, 600, 1000 }.Select(x => test.Put<Toggle>("Ui/Tab", x)).ToArray();
        var said = new List<string>();
        for (var i = 0; i < toggles.Length; i++)
        {
            // Each pass needs a variable of its own. The listener would otherwise share i, which
            // is 3 when the events come.
            var name = i.ToString();
            toggles[i].Group = group;
            toggles[i].OnChange.Add(on => said.Add(name + (on ? "+" : "-")));
        }
        toggles[0].IsOn = true;
        // The second click would switch off the last toggle that is on, which the group doesn't
        // let happen, so nothing more is told. The one that gives way speaks first: "0-" before
        // "2+".
        test.Played.Click(toggles[2].Owner).Click(toggles[2].Owner);
        test.Play();
        Assert.Equal(["0+", "0-", "2+"], said);
        Assert.Same(toggles[2], group.Active);

        // A toggle that was on when it was hidden must not come back as a second one that is on,
        // since another has taken its place meanwhile.
        toggles[2].Owner.SetActive(false);
        toggles[1].IsOn = true;
        toggles[2].Owner.SetActive(true);
        Assert.Equal([false, true, false], toggles.Select(t => t.IsOn));
    }

    [Fact]
    public void A_slider_follows_the_finger_and_holds_its_limits()
    {
        using var test = new UiWorld();
        var slider = test.Put<Slider>("Ui/Slider");
        var values = new List<float>();
        slider.OnChange.Add(values.Add);
        // The new lower limit lifts the value to 10 and tells it. The upper limit changes nothing
        // and is silent, and 99 is held at 20.
        slider.Min = 10;
        slider.Max = 20;
        slider.Value = 99;
        Assert.Equal([10, 20], values);

        // The handle's way is 356 long, from 782 to 1138.
        test.Played.Drag(new Vector2(1138, 540), new Vector2(871, 540));
        test.Play();
        Assert.Equal(12.5f, slider.Value, 0.01f);
        Assert.Equal(0.25f, slider.Fill!.AnchorMax.X, 0.001f);

        // Keys choose as well, for whoever waits until it is let go.
        slider.OnRelease.Add(() => values.Add(0));
        test.Played.Strike(Key.Tab).Strike(Key.Right);
        test.Play();
        Assert.Equal([13, 0], values.TakeLast(2));
    }

    [Fact]
    public void A_button_in_a_list_is_clicked_or_drags_the_list()
    {
        using var test = new UiWorld();
        var scroll = test.Put<ScrollView>("Ui/ScrollView");
        var clicks = 0;
        for (var i = 0; i < 20; i++)
            test.World.Content.Load<SceneObject>("Ui/ListRow")!.Copy(scroll.Content).Get<Button>()!.OnClick.Add(() => clicks++);
        test.Play();
        // Twenty rows of 88 with 19 gaps of 12 make 1988. A normalized position of 1 is the top of
        // the list, 0 its end.
        Assert.Equal(20 * 88 + 19 * 12, scroll.Content.Size.Y);
        Assert.Equal(1, scroll.NormalizedPosition.Y);

        // The hand's first move already brings the pointer over the list.
        test.Played.MoveTo(new Vector2(960, 500)).Turn(-2);
        test.Play(more: 60);
        Assert.Equal(240, scroll.Content.AnchoredPosition.Y, 1f);
        scroll.ScrollToTop();

        test.Played.Click(new Vector2(960, 700));
        test.Play();
        Assert.Equal(1, clicks);
        // The drag starts on a row and ends as a throw. It must not count as a click, and no
        // further frames are asked for, so that the list is still caught in motion.
        test.Played.Drag(new Vector2(960, 500), new Vector2(960, 700));
        test.Play(more: 0);
        Assert.Equal(1, clicks);
        Assert.True(scroll.Velocity.Y > 100, "a thrown list goes on");
        var part = scroll.NormalizedPosition.Y;
        test.Play(more: 300);
        Assert.True(scroll.NormalizedPosition.Y < part);
        Assert.Equal(Vector2.Zero, scroll.Velocity);

        // Pulled beyond its end it comes back.
        scroll.ScrollToTop();
        // At the top there is nothing to pull down to, so the content goes below 0 while it is
        // dragged and is back at 0 a while later.
        test.Played.Drag(new Vector2(960, 700), new Vector2(960, 400));
        test.Play(more: 0);
        Assert.True(scroll.Content.AnchoredPosition.Y < -50);
        test.Play(more: 60);
        Assert.Equal(0, scroll.Content.AnchoredPosition.Y, 0.1f);
    }

    [Fact]
    public void Tab_goes_through_a_whole_list_and_turns_it()
    {
        using var test = new UiWorld();
        var scroll = test.Put<ScrollView>("Ui/ScrollView");
        // The names are strung together, so a click on any other row, or a second one, would show
        // in the text.
        var clicked = "";
        for (var i = 0; i < 12; i++)
        {
            var name = $"{i}";
            test.World.Content.Load<SceneObject>("Ui/ListRow")!.Copy(scroll.Content).Get<Button>()!.OnClick.Add(() => clicked += name);
        }
        test.Play();
        // The twelfth Tab reaches the last row, which is out of sight at first. The list must have
        // turned to its end, position 0, for it.
        for (var i = 0; i < 12; i++)
            test.Played.Strike(Key.Tab);
        test.Play(more: 60);
        test.Played.Strike(Key.Enter);
        test.Play();
        Assert.Equal(("11", 0), (clicked, scroll.NormalizedPosition.Y));

        // Not when something lies over the list.
        var lid = test.Rect("Lid", 1920, 1080);
        lid.Position = new Vector3(960, 540, 0);
        lid.Owner.Add<Image>();
        test.Play();
        test.Played.Strike(Key.Tab);
        test.Play(more: 60);
        Assert.Equal(0, scroll.NormalizedPosition.Y);
    }

    [Fact]
    public void Tab_goes_on_where_it_was_once_a_view_has_closed_or_a_purchase_is_done()
    {
        using var test = new UiWorld();
        var screen = test.Rect("Screen", 1920, 1080);
        var buttons = new[] { 300, 700, 1100 }.Select(x => test.World.Content.Load<SceneObject>("Ui/Button")!.Copy(screen).Get<Button>()!).ToArray();
        for (var i = 0; i < buttons.Length; i++)
            ((RectTransform)buttons[i].Transform).AnchoredPosition = new Vector2(i * 400, 0);
        var pointer = test.World.Module<PointerModule>();
        test.Play();
        test.Played.Strike(Key.Tab).Strike(Key.Tab);
        test.Play();
        Assert.Same(buttons[1].Owner, pointer.Focused);

        // One view takes the screen's place, the other lies over it.
        foreach (var hides in (bool[])[true, false])
        {
            screen.Owner.SetActive(!hides);
            var view = test.Rect("View", 1920, 1080);
            view.Position = new Vector3(960, 540, 0);
            view.Owner.Add<Image>();
            var inside = test.World.Content.Load<SceneObject>("Ui/Button")!.Copy(view);
            test.Play();
            test.Played.Strike(Key.Tab);
            test.Play();
            Assert.Same(inside, pointer.Focused);
            view.Owner.Destroy();
            screen.Owner.SetActive(true);
            test.Play();
            test.Played.Strike(Key.Tab);
            test.Play();
            Assert.Same(buttons[1].Owner, pointer.Focused);
        }

        // A button that can't be used any more still marks the place, from which Tab goes on to
        // the next one.
        buttons[1].Interactable = false;
        test.Played.Strike(Key.Tab);
        test.Play();
        Assert.Same(buttons[2].Owner, pointer.Focused);

        // What has slid off the screen is left out.
        buttons[0].Transform.Position += new Vector3(0, -2000, 0);
        buttons[1].Interactable = true;
        test.Played.Strike(Key.Tab);
        test.Play();
        Assert.Same(buttons[1].Owner, pointer.Focused);
    }

    [Fact]
    public void A_list_follows_one_finger_at_a_time()
    {
        using var test = new UiWorld();
        var scroll = test.Put<ScrollView>("Ui/ScrollView");
        test.Rect("Long", 500, 3000, scroll.Content);
        test.Play();

        // Two touches of one finger are a press and a move. It isn't lifted, so the list still
        // belongs to it when the second finger comes, moves and goes.
        test.Played.Touch(0, new Vector2(960, 400)).Touch(0, new Vector2(960, 500));
        test.Play(more: 0);
        var place = scroll.Content.AnchoredPosition.Y;
        test.Played.Touch(1, new Vector2(960, 600)).Touch(1, new Vector2(960, 500)).Lift(1);
        test.Play(more: 0);

        Assert.Equal(place, scroll.Content.AnchoredPosition.Y);
        Assert.True(scroll.IsDragging);
    }

    [Fact]
    public void A_drag_across_a_list_moves_the_pages_around_it()
    {
        using var test = new UiWorld();
        var pages = test.Put<ScrollView>("Ui/ScrollView");
        (pages.Horizontal, pages.Vertical) = (true, false);
        // Both would arrange the content by its children. Without them the size and the place set
        // by hand below stay as they are.
        pages.Content.Owner.Get<VerticalLayout>()!.Destroy();
        pages.Content.Owner.Get<FitContent>()!.Destroy();
        pages.Content.SetSize(new Vector2(2000, 480));
        var list = test.World.Content.Load<SceneObject>("Ui/ScrollView")!.Copy(pages.Content).Get<ScrollView>()!;
        ((RectTransform)list.Transform).AnchoredPosition = new Vector2(-700, 0);
        test.Rect("Long", 500, 2000, list.Content);
        test.Play();
        // The way of a drag decides who gets it: 200 across and 5 up moves the pages, and 5 across
        // and 160 up moves the list inside them.
        test.Played.Drag(new Vector2(900, 540), new Vector2(700, 545));
        test.Play(more: 0);
        Assert.True(pages.NormalizedPosition.X > 0.05f);
        Assert.Equal(1, list.NormalizedPosition.Y);
        pages.NormalizedPosition = Vector2.Zero;
        test.Played.Drag(new Vector2(900, 540), new Vector2(905, 700));
        test.Play(more: 0);
        Assert.True(list.NormalizedPosition.Y < 0.95f);
    }

    [Fact]
    public void A_long_list_makes_only_the_cells_in_sight()
    {
        using var test = new UiWorld();
        var scroll = test.Put<ScrollView>("Ui/ScrollView");
        var template = test.Rect("Cell", 100, 100).Owner.Add<CellView>();
        template.Owner.SetActive(false);
        var list = scroll.Owner.Add<CellList>();
        var source = new Source(template);
        list.Source = source;
        // The cells are there as soon as the source is set, with no frame in between.
        Assert.Equal([0, 1, 2, 3, 4], list.ActiveCells.Select(c => c.DataIndex));

        // Both offsets of 0.5 put the middle of the cell at the middle of the list. The cell's
        // position is half its height above that, hence the 50 taken off before it is compared
        // with 540.
        list.Jump(5000, listOffset: 0.5f, cellOffset: 0.5f, usesSpacing: false);
        test.Play();
        Assert.Contains(5000, list.ActiveCells.Select(c => c.DataIndex));
        var cell = (RectTransform)list.ActiveCells.First(c => c.DataIndex == 5000).Transform;
        Assert.Equal(540, cell.Position.Y - 50, 1f);
        // The jumps go as far as cell 9310 without a frame between them, so cells must be used
        // again within the call instead of piling up.
        for (var i = 0; i < 50; i++)
            list.Jump(i * 190);
        Assert.True(scroll.Content.ChildCount < 10, $"{scroll.Content.ChildCount} cells were made");
    }

    /// <summary>What comes next is made only once the list has turned to it.</summary>
    [Fact]
    public void Held_Tab_goes_on_through_a_long_list()
    {
        using var test = new UiWorld();
        var row = test.World.Content.Load<SceneObject>("Ui/ListRow")!.Copy(test.Canvas);
        row.SetActive(false);
        test.Put<ScrollView>("Ui/ScrollView").Owner.Add<CellList>().Source = new Source(row.Add<CellView>());
        test.Play();
        // One press and 39 repeats: the press focuses cell 0, and each repeat goes one further, to
        // 39.
        for (var i = 0; i < 40; i++)
            test.Played.Down(Key.Tab);
        test.Played.Up(Key.Tab);
        test.Play();
        Assert.Equal(39, test.World.Module<PointerModule>().Focused!.Get<CellView>()!.DataIndex);
    }

    [Fact]
    public void A_drop_down_tells_of_every_choice()
    {
        using var test = new UiWorld();
        var choice = test.Put<DropDown>("Ui/DropDown");
        var values = new List<int>();
        choice.OnChange.Add(values.Add);
        choice.AddOptions(["Low", "Medium<br>well", "High"]);
        // Beyond the last of three options the value is held at 2, and that is what listeners are
        // told.
        choice.Value = 7;
        test.Played.Click(choice.Owner);
        test.Play();
        Assert.True(choice.IsOpen);
        // The first child isn't an option: child 2 chooses value 1, and child 3 further down
        // chooses 2.
        test.Played.Click(choice.list!.Owner.FindDeep("Items")!.Transform.GetChild(2).Owner);
        test.Play();
        Assert.Equal([2, 1], values);
        Assert.Equal("Medium well", choice.label!.Text);

        // A copy has a list and a value of its own, so a choice made in it leaves the first at 1.
        var twin = choice.Copy(test.Canvas);
        twin.Transform.Position = new Vector3(400, 540, 0);
        test.Played.Click(twin.Owner);
        test.Play();
        test.Played.Click(twin.list!.Owner.FindDeep("Items")!.Transform.GetChild(3).Owner);
        test.Play();
        Assert.Equal((2, 1), (twin.Value, choice.Value));
        // A click beside the open list closes it and chooses nothing.
        test.Played.Click(choice.Owner).Click(new Vector2(50, 50));
        test.Play();
        Assert.False(choice.IsOpen);

        // The arrows go through the open list, whoever opened it, and Enter takes what they have marked.
        test.Played.Click(choice.Owner).Strike(Key.Down).Strike(Key.Down).Strike(Key.Enter);
        test.Play();
        Assert.Equal((2, false), (choice.Value, choice.IsOpen));
        // Going through the list only marks, so the value stays 2 while it is open, and Tab closes
        // it without a choice.
        test.Played.Strike(Key.Tab).Strike(Key.Tab).Strike(Key.Down).Strike(Key.Up);
        test.Play();
        Assert.Equal((2, true), (choice.Value, choice.IsOpen));
        test.Played.Strike(Key.Tab);
        test.Play();
        Assert.Equal((2, false), (choice.Value, choice.IsOpen));

        // Escape closes the list, and nobody else hears it.
        test.Played.Click(choice.Owner);
        test.Play();
        // An open list counts as typing, which is what Chat asks before it takes a key for itself.
        Assert.True(test.World.Module<PointerModule>().IsTyping);
        test.Played.Strike(Key.Escape);
        test.Play(more: 20);
        Assert.False(choice.IsOpen);

        // A double click opens it, too.
        test.World.Module<PointerModule>().DoubleClickSeconds = 0.25;
        // Two clicks in quick succession must not open the list and close it again.
        test.Played.Click(choice.Owner).Click(choice.Owner);
        test.Play();
        Assert.True(choice.IsOpen);
    }

    /// <summary>
    /// Opens its field at Enter, as a game's chat would. The field has to be set before Enter is
    /// played, since OnFrame uses it without asking.
    /// </summary>
    private sealed class Chat : Component
    {
        public TextInput? input;

        protected override void OnFrame()
        {
            // The second condition keeps the Enter that ends the field from starting it again.
            if (World.Module<InputModule>().IsPressed(Key.Enter) && !World.Module<PointerModule>().IsTyping)
                input!.StartEditing();
        }
    }

    /// <summary>
    /// Names 10,000 cells of height 100 and has the list supply each from the template. It doesn't
    /// number the cells itself; the tests read DataIndex from what the list shows.
    /// </summary>
    private sealed class Source(CellView template) : ICellSource
    {
        public int GetNumberOfCells(CellList list) => 10_000;

        public float GetCellViewSize(CellList list, int dataIndex) => 100;

        public CellView GetCellView(CellList list, int dataIndex, int cellIndex) => list.GetCellView(template);
    }
}
