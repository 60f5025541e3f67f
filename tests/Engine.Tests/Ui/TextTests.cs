using System.Diagnostics;
using System.Numerics;

namespace Sixfold.Engine.Tests;

public sealed class TextTests
{
    [Theory]
    [InlineData("<color=#FF0000>Red and <b>never</b> closed", "Red and never closed")]
    [InlineData("a<br>b &amp; <unknown> 1 < 2 <", "a\nb &amp; <unknown> 1 < 2 <")]
    [InlineData("<size=40>x</size></size><link=\"a\">y</link>", "xy")]
    [InlineData("<color=nonsense>kept</color>", "<color=nonsense>kept")]
    public void Tags_are_read_and_others_shown(string text, string shown)
    {
        using var test = new UiWorld();
        var label = test.Rect("Label", 900, 200).Owner.Add<Label>();
        label.Text = text;
        Assert.Equal(shown, label.ShownText);
        label.IsPlain = true;
        Assert.Equal(text, label.ShownText);
    }

    [Theory]
    [InlineData("<link=\"http://x\">me</link>")]
    [InlineData("</color></color><size=900>me")]
    [InlineData("a<br>b<")]
    public void Others_words_are_no_tags_in_a_rich_text(string words)
    {
        using var test = new UiWorld();
        var label = test.Rect("Label", 900, 200).Owner.Add<Label>();
        label.Text = $"<color=#FF0000>{Label.Escape(words)}</color>: hello";
        Assert.Equal(words + ": hello", label.ShownText);
        Assert.Null(label.FindLink(new Vector2(520, 540)));
        Assert.Equal(1, label.LineCount);
    }

    [Fact]
    public void Linked_texts_share_the_smallest_size_that_fits()
    {
        using var test = new UiWorld();
        var labels = new[] { "Play", "A longer text than that", "Shop" }.Select((text, i) =>
        {
            var label = test.Rect(text, 200, 60).Owner.Add<Label>();
            (label.Text, label.Wraps, label.AutoSize, label.MinSize, label.MaxSize) = (text, false, true, 10, 40);
            return label;
        }).ToArray();
        Assert.Equal(40, labels[0].ShownSize);
        var smallest = labels[1].ShownSize;
        Assert.InRange(smallest, 11, 30);
        Assert.True(labels[1].TextSize.X <= 200.5f);

        var leader = labels[0];
        leader.LinkedSizes = [labels[1], labels[2]];
        Assert.All(labels, l => Assert.Equal(smallest, l.ShownSize));
        labels[1].Text = "Short";
        Assert.All(labels, l => Assert.Equal(40, l.ShownSize));
    }

    [Fact]
    public void A_mark_after_a_blank_stays_with_its_word()
    {
        using var test = new UiWorld();
        var label = test.Rect("Label", 900, 200).Owner.Add<Label>();
        label.Text = "C’est à vous";
        var width = label.TextSize.X;
        label.Rect.SetSize(new Vector2(width + 2, 200));
        label.Text = "C’est à vous !";
        Assert.True(label.TextSize.X < width - 10);
    }

    [Fact]
    public void Thai_breaks_between_its_marked_words_only()
    {
        using var test = new UiWorld();
        var label = test.Rect("Label", 900, 200).Owner.Add<Label>();
        label.Text = "เซิร์ฟเวอร์";
        var (width, height) = (label.TextSize.X, label.TextSize.Y);
        label.Rect.SetSize(new Vector2(width + 2, 200));
        label.Text = "มา\u200Bเซิร์ฟเวอร์";
        Assert.Equal(width, label.TextSize.X, 1f);
        Assert.True(label.TextSize.Y > height * 1.5f);
    }

    [Fact]
    public void A_Thai_letter_keeps_its_marks_at_a_line_end()
    {
        using var test = new UiWorld();
        var label = test.Rect("Label", 900, 200).Owner.Add<Label>();
        label.Text = "นำ";
        var word = label.TextSize.X;
        label.Text = "มา\u200Bนำ";
        label.Rect.SetSize(new Vector2(label.TextSize.X - 3, 200));
        label.Text += " ";
        Assert.InRange(label.TextSize.X, 1, word * 1.3f);
    }

    [Fact]
    public void Arabic_is_read_from_the_right_and_from_the_first_line_on()
    {
        using var test = new UiWorld();
        var label = test.Rect("Label", 900, 200).Owner.Add<Label>();
        label.Text = "<link=first>لدي</link> <link=number>27</link> <link=last>نقطة</link>";
        var width = label.TextSize.X;
        Assert.Equal(["last", "number", "first"], Links(540, 10, width * 0.6f, width - 10));
        label.Rect.SetSize(new Vector2(width - 5, 200));
        Assert.Equal(["number", "first"], Links(560, 10, 55));
        Assert.Equal(["last"], Links(520, 10));

        IEnumerable<string?> Links(float y, params float[] places) =>
            places.Select(x => label.FindLink(new Vector2(label.Rect.ToWorld(new Vector3(label.Rect.Min, 0)).X + x, y))).ToArray();
    }

    [Fact]
    public void Arrows_move_the_caret_their_way_also_where_a_text_runs_to_the_left()
    {
        using var test = new UiWorld();
        var input = test.Put<TextInput>("Ui/Input");
        test.Played.Click(input.Owner).Type("של ").Strike(Key.Right).Strike(Key.Right).Type("1").Strike(Key.Left).Type("2");
        test.Play();
        Assert.Equal("ש1ל2 ", input.Text);
    }

    [Fact]
    public void A_score_in_Arabic_is_read_from_left_to_right_and_a_text_ends_at_the_left()
    {
        using var test = new UiWorld();
        var label = test.Rect("Label", 900, 200).Owner.Add<Label>();
        label.Text = "فاز <link=won>3</link>/<link=lost>5</link>";
        var left = label.Rect.ToWorld(new Vector3(label.Rect.Min, 0)).X;
        Assert.Equal(["won", "lost"], Links());
        label.Text = "<link=word>فاز</link><link=end>!</link>";
        Assert.Equal(["end", "word"], Links());

        IEnumerable<string> Links() => Enumerable.Range(0, 100).Select(x => label.FindLink(new Vector2(left + x, 540))).OfType<string>().Distinct();
    }

    [Fact]
    public void A_link_is_found_below_the_pointer()
    {
        using var test = new UiWorld();
        var label = test.Rect("Label", 400, 100).Owner.Add<Label>();
        label.Text = "<link=https://sixfold.example>Rules</link> and others";
        var left = label.Rect.ToWorld(new Vector3(label.Rect.Min, 0)).X;
        Assert.Equal("https://sixfold.example", label.FindLink(new Vector2(left + 20, 540)));
        Assert.Null(label.FindLink(new Vector2(left + 150, 540)));
    }

    [Theory]
    [InlineData(float.NaN)]
    [InlineData(float.PositiveInfinity)]
    [InlineData(float.NegativeInfinity)]
    public void A_size_that_is_no_size_hangs_nothing(float size)
    {
        using var test = new UiWorld();
        var label = test.Rect("Label", 300, 100).Owner.Add<Label>();
        (label.Text, label.AutoSize, label.MinSize, label.MaxSize) = ("Some words", true, size, size);
        Assert.InRange(label.ShownSize, 0, 1000);
    }

    [Fact]
    public void Text_of_any_kind_and_length_is_shown_or_cut()
    {
        using var test = new UiWorld();
        string[] unkind =
        [
            "",
            "\0\u0001\u001B[31m\u007F\r\n\t",
            "\uD83D", "\uDE00\uD83D", "👩‍👩‍👧‍👦🏳️‍🌈",
            "שלום 123 مرحبا بالعالم \u202Eabc",
            "Z" + new string('\u0334', 500) + "algo",
            new string('W', 10_000),
            string.Concat(Enumerable.Repeat("คำยาวมาก", 1250)),
            string.Concat(Enumerable.Repeat("<b>", 3_000)),
            string.Concat(Enumerable.Repeat("日本語。", 2_500)),
            new string('\n', 10_000),
            string.Concat(Enumerable.Repeat("مرحبا ", 1_600)),
        ];
        var label = test.Rect("Label", 300, 100).Owner.Add<Label>();
        var input = test.Put<TextInput>("Ui/Input");
        test.Played.Click(input.Owner);
        test.Play();

        // A busy machine makes single tries slow.
        Assert.All(unkind, text => Assert.Contains(Enumerable.Range(0, 10).Select(_ => Show(text)), static seconds => seconds < 2));

        double Show(string text)
        {
            var start = Stopwatch.GetTimestamp();
            (label.AutoSize, label.Overflow) = (false, TextOverflow.Ellipsis);
            label.Text = text;
            Assert.True(label.TextSize.Y <= 100.5f, $"{text[..Math.Min(20, text.Length)]} is {label.TextSize.Y} high");
            label.AutoSize = true;
            label.LayOutNow();
            input.Text = "";
            test.Played.Type(text).Strike(Key.Left).Strike(Key.Backspace);
            test.Play();
            Assert.True(input.Text.Length <= TextInput.MaxLength);
            return Stopwatch.GetElapsedTime(start).TotalSeconds;
        }
    }
}
