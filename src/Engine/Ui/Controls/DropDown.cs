using System.Numerics;

namespace Sixfold.Engine;

/// <summary>Shows one of several texts and opens a list to choose another.</summary>
public sealed class DropDown : Selectable, IPointerClick
{
    private const float Gap = 8;

    [Authored] private List<string> options = [];
    [Authored] private int value;

    /// <summary>Made so far, one for each text. Copies of the control take theirs over.</summary>
    [Authored] private List<Button> items = [];

    /// <summary>Index of the text that Enter takes from the open list.</summary>
    private int marked;

    /// <summary>Shows the chosen text.</summary>
    public Label? label;

    /// <summary>What opens; its height follows the texts up to <see cref="maxHeight"/>.</summary>
    public RectTransform? list;

    /// <summary>Copied beside itself for each text; has a label below it.</summary>
    public Button? item;

    public float maxHeight = 480;

    /// <summary>Raised with the new index, also when code changed it.</summary>
    public GameEvent<int> OnChange { get; } = new();

    public IReadOnlyList<string> Options => options;

    /// <summary>Index of the chosen text, held inside the list.</summary>
    public int Value { get => value; set => Set(value, raises: true); }

    public bool IsOpen => list is { Owner.IsActive: true };

    public void ClearOptions()
    {
        options = [];
        Set(0, raises: false);
        Show();
    }

    public void AddOptions(IEnumerable<string> texts)
    {
        options.AddRange(texts);
        Show();
    }

    public void SetWithoutEvent(int value) => Set(value, raises: false);

    public void Open()
    {
        if (list is null || item is null || IsOpen || options.Count == 0)
            return;
        list.Owner.SetActive(true);
        marked = value;
        Fill(item);
        list.SetSize(1, 0);
        Canvas.LayOutNow();
        var content = (RectTransform)item.Transform.Parent!;
        World.Module<LayoutModule>().LayOut(content);
        PlaceList(list, Math.Min(content.Size.Y, maxHeight));
        ShowMarked();
        World.Module<InputModule>().FingerDown += OnFingerDown;
        World.Module<PointerModule>().OpenList = this;
    }

    public void Close()
    {
        World.Module<InputModule>().FingerDown -= OnFingerDown;
        list?.Owner.SetActive(false);
    }

    /// <summary>Up and down open the list and go through it, and Enter takes what they have marked.</summary>
    internal override bool OnKey(Key key)
    {
        var way = key switch { Key.Up => -1, Key.Down => 1, _ => 0 };
        if (!IsInteractable || (way == 0 && !(IsOpen && key is Key.Enter or Key.KeypadEnter or Key.Space)))
            return false;
        if (!IsOpen)
        {
            Open();
        }
        else if (way == 0)
        {
            Close();
            Value = marked;
        }
        else
        {
            marked = Math.Clamp(marked + way, 0, options.Count - 1);
            ShowMarked();
        }
        return true;
    }

    void IPointerClick.OnPointerClick(PointerEvent pointer)
    {
        if (pointer.Button != MouseButton.Left || !IsInteractable)
            return;
        if (IsOpen)
            Close();
        else
            Open();
    }

    protected internal override void OnEnable()
    {
        base.OnEnable();
        item?.Owner.SetActive(false);
        list?.Owner.SetActive(false);
        Show();
    }

    protected internal override void OnDisable()
    {
        base.OnDisable();
        Close();
    }

    private protected override void OnFocusChanged()
    {
        // A press on the list takes the focus, too.
        if (!IsFocused && World.Module<PointerModule>().IsFocusByKeys)
            Close();
    }

    private void ShowMarked()
    {
        for (var i = 0; i < items.Count; i++)
            if (items[i].Target is { } back)
                back.Color = back.Color.WithAlpha(i == marked ? 1 : 0);
        // The first at the top, the last at the bottom: so each is in sight.
        if (options.Count > 1 && list?.Get<ScrollView>() is { } scroll)
            scroll.NormalizedPosition = new Vector2(0, 1 - marked / (options.Count - 1f));
    }

    /// <summary>Below the control, or above it where there is more room.</summary>
    private void PlaceList(RectTransform list, float height)
    {
        var own = (RectTransform)Transform;
        var canvas = Owner.GetInParents<Canvas>()?.Root;
        var (below, above) = (height, 0f);
        if (canvas is { IsInWorld: false })
        {
            below = own.ToWorld(new Vector3(own.Min, 0)).Y - 2 * Gap;
            above = canvas.Size.Y - own.ToWorld(new Vector3(own.Max, 0)).Y - 2 * Gap;
        }
        var isAbove = below < height && above > below;
        var edge = isAbove ? 1 : 0;
        (list.AnchorMin, list.AnchorMax, list.Pivot) = (new Vector2(0, edge), new Vector2(1, edge), new Vector2(0.5f, 1 - edge));
        list.AnchoredPosition = new Vector2(0, isAbove ? Gap : -Gap);
        list.SetSize(1, Math.Min(height, isAbove ? above : below));
    }

    private void OnFingerDown(Finger finger)
    {
        if (!list!.ContainsScreenPoint(finger.Position) && !((RectTransform)Transform).ContainsScreenPoint(finger.Position))
            Close();
    }

    private void Fill(Button template)
    {
        while (items.Count < options.Count)
            items.Add(template.Copy(template.Transform.Parent));
        for (var i = 0; i < items.Count; i++)
        {
            var index = i;
            items[i].OnClick.RemoveAll();
            items[i].OnClick.Add(() =>
            {
                Close();
                Value = index;
            });
            items[i].Owner.SetActive(i < options.Count);
            if (i < options.Count && items[i].Owner.GetInChildren<Label>() is { } text)
                text.Text = Plain(options[i]);
        }
    }

    private void Set(int wanted, bool raises)
    {
        wanted = Math.Clamp(wanted, 0, Math.Max(0, options.Count - 1));
        if (wanted == value)
            return;
        value = wanted;
        Show();
        if (raises)
            OnChange.Invoke(value);
    }

    private void Show()
    {
        if (label is not null)
            label.Text = value < options.Count ? Plain(options[value]) : "";
    }

    /// <summary>A choice stands on one line.</summary>
    private static string Plain(string text) => text.Replace("<br>", " ").Replace('\n', ' ');
}
