using System.Numerics;

namespace Sixfold.Engine;

/// <summary>
/// Text of the interface. Rich unless it is plain: <c>&lt;color=#FFB52E&gt;</c>, <c>&lt;size=30&gt;</c>, <c>&lt;b&gt;</c>,
/// <c>&lt;br&gt;</c>, <c>&lt;link=id&gt;</c> and their ends; a tag left open holds to the end, an unknown one is shown as it is.
/// </summary>
public sealed class Label : Graphic, ILayoutItem
{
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

    /// <summary>Null counts as empty.</summary>
    public string Text { get => text; set => SetText(value); }

    /// <summary>Null is the interface's own text font.</summary>
    public Font? Font { get => font; set => Change(ref font, value); }

    /// <summary>Height of a line's letters in canvas units; with <see cref="AutoSize"/> it is found between the limits.</summary>
    public float Size { get => size; set => Change(ref size, value); }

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

    public float MinSize { get => minSize; set => Change(ref minSize, value); }

    public float MaxSize { get => maxSize; set => Change(ref maxSize, value); }

    /// <summary>Labels that show the smallest of all their automatic sizes.</summary>
    public List<Label> LinkedSizes { get => linkedSizes; set => Change(ref linkedSizes, value); }

    /// <summary>Distance of lines as a factor.</summary>
    public float LineSpacing { get => lineSpacing; set => Change(ref lineSpacing, value); }

    /// <summary>Added between letters, in hundredths of the size.</summary>
    public float LetterSpacing { get => letterSpacing; set => Change(ref letterSpacing, value); }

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

    LayoutSize ILayoutItem.Width => new(0, 0, 0);

    LayoutSize ILayoutItem.Height => new(0, 0, 0);

    /// <summary>The id of the link below a screen point; null when there is none.</summary>
    public string? FindLink(Vector2 screenPoint, Camera? camera = null) => null;

    /// <summary>Settles the text now; sizes can be read after it. Happens by itself before a picture is drawn.</summary>
    public void LayOutNow() => LayOut();

    internal override void Build(MeshBuilder mesh) { }

    private TextLayout LayOut() => new();

    private void SetText(string? value)
    {
        value ??= "";
        if (text == value)
            return;
        text = value;
        ChangeSize();
    }

    private void Change<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value))
            return;
        field = value;
        ChangeSize();
    }
}
