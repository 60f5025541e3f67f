using System.Numerics;

namespace Sixfold.Engine;

/// <summary>
/// Text of the interface. Rich unless it is plain: <c>&lt;color=#FFB52E&gt;</c>, <c>&lt;size=30&gt;</c>, <c>&lt;b&gt;</c>,
/// <c>&lt;br&gt;</c>, <c>&lt;link=id&gt;</c> and their ends; a tag left open holds to the end, an unknown one is shown as it is.
/// </summary>
public sealed class Label : Graphic, ILayoutItem
{
    private static readonly PerWorld<bool> keepsDots = new();

    [Authored] private string text = "";
    [Authored] private Font? font;
    [Authored] private float size = 30;
    [Authored] private TextAlignment alignment = TextAlignment.Left;
    [Authored] private bool wraps = true;
    [Authored] private bool isPlain;
    [Authored] private bool isCapitals;
    [Authored] private bool hasEvenDigits;
    [Authored] private bool autoSize;
    [Authored] private float minSize = 18;
    [Authored] private float maxSize = 80;
    [Authored] private List<Label> linkedSizes = [];
    [Authored] private float lineSpacing = 1;
    [Authored] private float letterSpacing;
    [Authored] private TextOverflow overflow;
    [Authored] private float outlineWidth;
    [Authored] private Color outlineColor = Color.Black;
    [Authored] private Vector2 shadowOffset;
    [Authored] private Color shadowColor = new(0, 0, 0, 0.6f);

    private readonly TextLayout layout = new();
    private Label? linkedBy;
    private bool isShapeStale = true;
    private bool isPlaceStale = true;
    private Vector2 placedIn;
    private Vector2 fittedIn;
    private float fitted;

    /// <summary>The words are Turkish, where the capital of "i" has a dot. Holds for texts that are set from then on.</summary>
    public static ref bool KeepsDots => ref keepsDots.Value;

    /// <summary>Null counts as empty.</summary>
    public string Text { get => text; set => SetText(value); }

    /// <summary>Null is the interface's own text font.</summary>
    public Font? Font { get => font; set => Change(ref font, value); }

    /// <summary>Height of a line's letters in canvas units; with <see cref="AutoSize"/> it is found between the limits.</summary>
    public float Size { get => size; set => Change(ref size, Readable(value)); }

    public TextAlignment Alignment { get => alignment; set => Change(ref alignment, value); }

    /// <summary>Breaks lines at the rectangle's width.</summary>
    public bool Wraps { get => wraps; set => Change(ref wraps, value); }

    /// <summary>Shows tags as the characters they are: for what players write.</summary>
    public bool IsPlain { get => isPlain; set => Change(ref isPlain, value); }

    public bool IsCapitals { get => isCapitals; set => Change(ref isCapitals, value); }

    /// <summary>Gives all digits one width, for numbers that change.</summary>
    public bool HasEvenDigits { get => hasEvenDigits; set => Change(ref hasEvenDigits, value); }

    /// <summary>Takes the largest size between the limits that fits the rectangle.</summary>
    public bool AutoSize { get => autoSize; set => Change(ref autoSize, value); }

    public float MinSize { get => minSize; set => Change(ref minSize, Readable(value)); }

    public float MaxSize { get => maxSize; set => Change(ref maxSize, Readable(value)); }

    /// <summary>Labels that show the smallest of all their automatic sizes.</summary>
    public List<Label> LinkedSizes
    {
        get => linkedSizes;
        set
        {
            foreach (var label in linkedSizes)
                label.linkedBy = null;
            Change(ref linkedSizes, value);
            LeadLinked();
        }
    }

    /// <summary>Distance of lines as a factor.</summary>
    public float LineSpacing { get => lineSpacing; set => Change(ref lineSpacing, float.IsFinite(value) ? value : 1); }

    /// <summary>Added between letters, in hundredths of the size.</summary>
    public float LetterSpacing { get => letterSpacing; set => Change(ref letterSpacing, float.IsFinite(value) ? value : 0); }

    public TextOverflow Overflow { get => overflow; set => Change(ref overflow, value); }

    public float OutlineWidth { get => outlineWidth; set => Change(ref outlineWidth, value); }

    public Color OutlineColor { get => outlineColor; set => Change(ref outlineColor, value); }

    public Vector2 ShadowOffset { get => shadowOffset; set => Change(ref shadowOffset, value); }

    public Color ShadowColor { get => shadowColor; set => Change(ref shadowColor, value); }

    /// <summary>The size the text is shown in now.</summary>
    public float ShownSize => LayOut().Size;

    /// <summary>Width and height of the text as it is laid out now.</summary>
    public Vector2 TextSize => LayOut().Extent;

    public int LineCount => LayOut().LineCount;

    /// <summary>The characters that are shown, without tags.</summary>
    public string ShownText => LayOut().Characters;

    LayoutSize ILayoutItem.Width
    {
        get
        {
            var width = MathF.Ceiling(Shape().Measure(autoSize ? maxSize : size, 0).Extent.X);
            // A number beside a long name must stay whole: only a text that can break, shrink or end in dots gives way.
            return new LayoutSize(wraps || autoSize || overflow == TextOverflow.Ellipsis ? 0 : width, width, 0);
        }
    }

    LayoutSize ILayoutItem.Height => new(0, MathF.Ceiling(Shape().Measure(autoSize ? FitSize() : size, wraps ? Rect.Size.X : 0).Extent.Y), 0);

    /// <summary>The letter as labels in capitals show it, by the rules of <see cref="KeepsDots"/>.</summary>
    public static char CapitalOf(char letter) => letter switch
    {
        'i' when KeepsDots => 'İ',
        // The invariant rules leave it small.
        'ı' => 'I',
        _ => char.ToUpperInvariant(letter),
    };

    /// <summary>
    /// Prepares a text that a player typed for a rich text: its tags show as the characters they are. A label that is plain as a whole
    /// needs <see cref="IsPlain"/> only.
    /// </summary>
    public static string Escape(string? words) => words?.Replace("<", RichText.PlainBracket) ?? "";

    /// <summary>The id of the link below a screen point; null when there is none.</summary>
    public string? FindLink(Vector2 screenPoint)
    {
        if (Rect.ScreenToLocal(screenPoint) is not { } point)
            return null;
        var shown = LayOut();
        var glyph = shown.GlyphAt(point - Origin(shown));
        var link = glyph < 0 ? -1 : shown.StyleOf(shown.Glyphs[glyph]).Link;
        return link < 0 ? null : shown.Links[link];
    }

    /// <summary>Settles the text now; sizes can be read after it. Happens by itself before a picture is drawn.</summary>
    public void LayOutNow() => LayOut();

    /// <summary>The laid out text; its places count from <see cref="Origin"/>.</summary>
    internal TextLayout LayOut()
    {
        var room = Rect.Size;
        var wanted = WantedSize();
        if (!isPlaceStale && placedIn == room && wanted == layout.Size)
            return layout;
        Shape().Place(wanted, room, wraps, HorizontalPart, overflow == TextOverflow.Ellipsis);
        (isPlaceStale, placedIn) = (false, room);
        return layout;
    }

    /// <summary>Moves the text inside its rectangle, for fields longer than they show.</summary>
    internal Vector2 Shift
    {
        get;
        set
        {
            if (field == value)
                return;
            field = value;
            Redraw();
        }
    }

    internal TextMarks Marks { get; private set; }

    internal void SetMarks(TextMarks value)
    {
        if (Marks == value)
            return;
        Marks = value;
        Redraw();
    }

    /// <summary>The text's upper left corner in the object's own space.</summary>
    internal Vector2 Origin(TextLayout shown)
    {
        var (min, max) = (Rect.Min, Rect.Max);
        var top = ((int)alignment & ~7) switch
        {
            256 => max.Y,
            1024 => min.Y + shown.Extent.Y,
            4096 => MidlineTop(shown, (min.Y + max.Y) / 2),
            _ => (min.Y + max.Y + shown.Extent.Y) / 2,
        };
        return new Vector2(min.X, top) + Shift;
    }

    internal override void Prepare()
    {
        // A linked label elsewhere may have changed the common size.
        if (autoSize && (linkedSizes.Count > 0 || linkedBy is not null) && WantedSize() != layout.Size)
            Redraw();
    }

    internal override void Build(MeshBuilder mesh) => LabelShapes.Build(this, LayOut(), mesh);

    protected internal override void OnEnable()
    {
        base.OnEnable();
        LeadLinked();
    }

    private void LeadLinked()
    {
        foreach (var label in linkedSizes)
            label.linkedBy = this;
    }

    /// <summary>No letters are drawn larger than this, and a size that is no number shows none.</summary>
    private static float Readable(float size) => float.IsNaN(size) ? 0 : Math.Clamp(size, 0, 1000);

    /// <summary>0 is left, 1 is right.</summary>
    private float HorizontalPart => ((int)alignment & 7) switch { 2 => 0.5f, 4 => 1, _ => 0 };

    private static float MidlineTop(TextLayout shown, float middle)
    {
        // Between the first line's capitals and the last line's foot.
        var face = shown.Face;
        var (first, last) = (shown.Lines[0], shown.Lines[^1]);
        var above = first.Size * (face.Ascent - face.CapitalHeight);
        var below = last.Size * face.Descent;
        return middle + (shown.Extent.Y - above - below) / 2 + above;
    }

    private float WantedSize()
    {
        if (!autoSize)
            return size;
        var leader = linkedBy is { IsDestroyed: false } ? linkedBy : this;
        var smallest = leader.FitSize();
        foreach (var label in leader.linkedSizes)
            if (label is { IsDestroyed: false, autoSize: true })
                smallest = Math.Min(smallest, label.FitSize());
        return Math.Min(smallest, Math.Max(minSize, maxSize));
    }

    /// <summary>The largest whole size between the limits in which the text fits its rectangle without breaking words.</summary>
    private float FitSize()
    {
        var room = Rect.Size;
        if (fitted > 0 && fittedIn == room)
            return fitted;
        var text = Shape();
        var (low, high) = ((int)MathF.Ceiling(minSize), (int)maxSize);
        var best = minSize;
        if (Fits(maxSize))
            (best, low) = (maxSize, high + 1);
        while (low <= high)
        {
            var middle = (low + high) / 2;
            if (Fits(middle))
                (best, low) = (middle, middle + 1);
            else
                high = middle - 1;
        }
        (fitted, fittedIn, isPlaceStale) = (Math.Max(best, 1), room, true);
        return fitted;

        bool Fits(float trial)
        {
            var (extent, hasBrokenWord) = text.Measure(trial, wraps ? room.X : 0);
            return !hasBrokenWord && extent.X <= room.X + 0.5f && extent.Y <= room.Y + 0.5f;
        }
    }

    private TextLayout Shape()
    {
        isPlaceStale = true;
        if (!isShapeStale)
            return layout;
        isShapeStale = false;
        layout.LineSpacing = lineSpacing;
        layout.LetterSpacing = letterSpacing;
        layout.Shape(World.Module<FontModule>(), text, font, isPlain, isCapitals, hasEvenDigits, autoSize ? maxSize : size);
        return layout;
    }

    private void SetText(string? value)
    {
        value ??= "";
        if (text == value)
            return;
        text = value;
        Forget();
    }

    private void Change<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value))
            return;
        field = value;
        Forget();
    }

    private void Forget()
    {
        isShapeStale = isPlaceStale = true;
        fitted = 0;
        ChangeSize();
    }
}
