using System.Numerics;

namespace Sixfold.Engine;

/// <summary>A field to write in, with caret, selection and clipboard. It shows what is written as plain characters.</summary>
public sealed class TextInput : Selectable, IPotentialDrag, IDrag
{
    /// <summary>No field takes more, whatever its own limit.</summary>
    public const int MaxLength = 10_000;

    private const double BlinkSeconds = 0.53;
    private const double DoubleClickSeconds = 0.35;

    [Authored] private string text = "";
    [Authored] private int characterLimit;
    [Authored] private bool isMultiline;
    [Authored] private bool isReadOnly;

    /// <summary>Since writing began. A key that was held before, for something else, does nothing here by its repeats.</summary>
    private readonly HashSet<Key> struck = [];

    private int caret;
    private int anchor;
    private double wakenedAt;
    private double pressedAt = double.NegativeInfinity;
    private bool isCaretShown;

    /// <summary>Shows what is written.</summary>
    public Label? label;

    /// <summary>For passwords: shows dots, and nothing can be copied out.</summary>
    public bool isSecret;

    /// <summary>Seen while nothing is written.</summary>
    public Label? placeholder;

    /// <summary>Where the player has written nothing, Escape leaves what lies around it: for a field that its dialog or panel is there for.</summary>
    public bool leavesByEscape;

    /// <summary>Raised with the whole text at every change, also when code made it.</summary>
    public GameEvent<string> OnChange { get; } = new();

    /// <summary>Enter was struck; writing ends after it.</summary>
    public GameEvent<string> OnSubmit { get; } = new();

    /// <summary>Writing ended, by Enter, Escape or a press elsewhere.</summary>
    public GameEvent<string> OnEndEdit { get; } = new();

    /// <summary>Writing began.</summary>
    public GameEvent<string> OnSelect { get; } = new();

    public string Text { get => text; set => SetText(value, raises: true); }

    /// <summary>0 is no limit but <see cref="MaxLength"/>.</summary>
    public int CharacterLimit { get => characterLimit; set => characterLimit = value; }

    /// <summary>Enter makes a new line; else it submits.</summary>
    public bool IsMultiline { get => isMultiline; set => isMultiline = value; }

    public bool IsReadOnly { get => isReadOnly; set => isReadOnly = value; }

    /// <summary>The selected characters; empty when there are none.</summary>
    public string SelectedText => text[Math.Min(caret, anchor)..Math.Max(caret, anchor)];

    /// <summary>Nothing stands there but what the first letter is to replace.</summary>
    private bool IsUntouched => text.Length == 0 || (SelectedText.Length == text.Length && !struck.Any(Writes));

    public void SetWithoutEvent(string value) => SetText(value, raises: false);

    /// <summary>From one place to another; the caret stands at the second.</summary>
    public void Select(int from, int to)
    {
        (anchor, caret) = (Math.Clamp(from, 0, text.Length), Math.Clamp(to, 0, text.Length));
        Waken();
    }

    public void SelectAll() => Select(0, text.Length);

    /// <summary>Begins writing, as a press on it does.</summary>
    public void StartEditing() => World.Module<PointerModule>().Focus(Owner);

    public void StopEditing()
    {
        if (IsFocused)
            World.Module<PointerModule>().Focus(null);
    }

    void IPotentialDrag.OnPotentialDrag(PointerEvent pointer) => pointer.NeedsThreshold = false;

    void IDrag.OnDrag(PointerEvent pointer)
    {
        if (IsFocused && pointer.Button == MouseButton.Left && World.Clock.RealNow - pressedAt > 0.05)
            Select(anchor, IndexAt(pointer.Position));
    }

    private protected override bool AlwaysShowsFocus => true;

    private protected override void OnPressed(PointerEvent pointer)
    {
        var input = World.Module<InputModule>();
        Complete(input.TakeComposed());
        var at = IndexAt(pointer.Position);
        if (World.Clock.RealNow - pressedAt < DoubleClickSeconds)
            Select(TextSteps.WordStart(text, at), TextSteps.WordEnd(text, at));
        else
            Select(input.IsHeld(Key.LeftShift) || input.IsHeld(Key.RightShift) ? anchor : at, at);
        pressedAt = World.Clock.RealNow;
    }

    private protected override void OnFocusChanged()
    {
        if (IsFocused)
        {
            struck.Clear();
            Waken();
            OnSelect.Invoke(text);
        }
        else
        {
            anchor = caret;
            Show();
            OnEndEdit.Invoke(text);
        }
    }

    protected internal override void OnEnable()
    {
        base.OnEnable();
        Show();
    }

    protected internal override void OnFrame()
    {
        if (!IsFocused)
            return;
        var isShown = (World.Clock.RealNow - wakenedAt) % (2 * BlinkSeconds) < BlinkSeconds;
        if (isShown != isCaretShown)
            Show();
    }

    /// <summary>
    /// Keys and letters come apart, as a letter may take several keys or none. In a frame with both, each key that writes stands for the
    /// next letter, so that what was typed before Enter isn't lost and a correction hits the right one.
    /// </summary>
    internal void TakeKeys(InputModule input)
    {
        if (!IsInteractable)
        {
            StopEditing();
            return;
        }
        var typed = input.TypedText;
        var writing = 0;
        var isOtherHeld = false;
        foreach (var key in input.Strokes)
        {
            if (input.WentDown(key))
                struck.Add(key);
            if (!Writes(key))
                continue;
            if (struck.Contains(key))
                writing++;
            else
                isOtherHeld = true;
        }
        // A key repeats until the next one is struck, so its letters come first.
        var at = isOtherHeld ? Math.Max(0, typed.Length - writing) : 0;
        Write(typed.Length - at - writing);
        foreach (var key in input.Strokes)
        {
            // What comes after Tab isn't for this field.
            if (!IsFocused || key == Key.Tab)
                return;
            if (!struck.Contains(key))
                continue;
            if (Writes(key) && at < typed.Length)
                Write(char.IsHighSurrogate(typed[at]) ? 2 : 1);
            else
                Strike(key, input);
        }
        Write(typed.Length - at);

        void Write(int count)
        {
            if (count <= 0)
                return;
            if (!isReadOnly)
                Insert(typed.Substring(at, count));
            at += count;
        }
    }

    /// <summary>Adds the end of what was written through an input method.</summary>
    internal void Complete(string composed)
    {
        if (composed.Length > 0 && !isReadOnly)
            Insert(composed);
    }

    /// <summary>Tab leads on and function keys are the program's.</summary>
    internal bool Uses(Key key) => key is not (Key.Tab or (>= Key.F1 and <= Key.F12)) && (key != Key.Escape || !IsUntouched || !leavesByEscape);

    private static bool Writes(Key key) => key is > Key.None and < Key.Escape;

    private void Strike(Key key, InputModule input)
    {
        var isControl = input.IsHeld(Key.LeftControl) || input.IsHeld(Key.RightControl);
        var isShift = input.IsHeld(Key.LeftShift) || input.IsHeld(Key.RightShift);
        var isCommand = input.IsHeld(Key.LeftCommand) || input.IsHeld(Key.RightCommand);
        if ((isControl || isCommand) && InputModule.HasLetter(key))
        {
            TakeShortcut(input.LetterOf(key), input);
            return;
        }
        // In Arabic and Hebrew the text goes on to the left.
        if (key is Key.Left or Key.Right && label?.LayOut() is { } shown && shown.CaretAt(text.Length).X < shown.CaretAt(0).X)
            key = key == Key.Left ? Key.Right : Key.Left;
        switch (key)
        {
            case Key.Left:
                Move(!isShift && caret != anchor ? Math.Min(caret, anchor) : isControl ? TextSteps.WordBefore(text, caret) : TextSteps.Before(text, caret), isShift);
                break;
            case Key.Right:
                Move(!isShift && caret != anchor ? Math.Max(caret, anchor) : isControl ? TextSteps.WordAfter(text, caret) : TextSteps.After(text, caret), isShift);
                break;
            case Key.Up or Key.Down when isMultiline:
                MoveLine(key == Key.Up ? 1 : -1, isShift);
                break;
            case Key.Home or Key.Up:
                Move(0, isShift);
                break;
            case Key.End or Key.Down:
                Move(text.Length, isShift);
                break;
            case Key.Backspace when !isReadOnly:
                Delete(isControl ? TextSteps.WordBefore(text, caret) : TextSteps.Before(text, caret));
                break;
            case Key.Delete when !isReadOnly:
                Delete(isControl ? TextSteps.WordAfter(text, caret) : TextSteps.After(text, caret));
                break;
            case Key.Enter or Key.KeypadEnter when isMultiline && !isReadOnly:
                Insert("\n");
                break;
            case Key.Enter or Key.KeypadEnter:
                OnSubmit.Invoke(text);
                StopEditing();
                break;
            case Key.Escape:
                StopEditing();
                break;
        }
    }

    private void TakeShortcut(char letter, InputModule input)
    {
        switch (letter)
        {
            case 'A':
                SelectAll();
                break;
            case 'C' or 'X' when caret != anchor:
                input.Clipboard = isSecret ? "" : SelectedText;
                if (letter == 'X' && !isReadOnly)
                    Delete(caret);
                break;
            case 'V' when !isReadOnly:
                Insert(input.Clipboard);
                break;
        }
    }

    private void Move(int to, bool selects) => Select(selects ? anchor : to, to);

    private void MoveLine(int lines, bool selects)
    {
        if (label is null)
            return;
        var shown = label.LayOut();
        var at = shown.CaretAt(caret);
        var height = shown.HeightOf(shown.Lines[0]);
        Move(shown.IndexAt(at + new Vector2(0, (lines - 0.5f) * height)), selects);
    }

    /// <summary>The selection, or what lies between the caret and a place.</summary>
    private void Delete(int to)
    {
        var (from, end) = caret != anchor ? (Math.Min(caret, anchor), Math.Max(caret, anchor)) : (Math.Min(caret, to), Math.Max(caret, to));
        if (from == end)
            return;
        caret = anchor = from;
        SetText(text.Remove(from, end - from), raises: true);
    }

    private void Insert(string added)
    {
        added = Clean(added);
        var (from, end) = (Math.Min(caret, anchor), Math.Max(caret, anchor));
        added = TextSteps.Cut(added, Limit - (text.Length - (end - from)));
        if (added.Length == 0 && from == end)
            return;
        caret = anchor = from + added.Length;
        SetText(string.Concat(text.AsSpan(0, from), added, text.AsSpan(end)), raises: true);
    }

    private int Limit => characterLimit > 0 ? Math.Min(characterLimit, MaxLength) : MaxLength;

    /// <summary>Only what is shown, so that places in the text and on the screen agree.</summary>
    private string Clean(string added)
    {
        var isClean = true;
        foreach (var character in added)
            isClean &= Kept(character) == character;
        if (isClean)
            return TextSteps.WithFewMarks(added);
        var clean = new System.Text.StringBuilder(added.Length);
        foreach (var character in added.Replace("\r\n", "\n", StringComparison.Ordinal))
            if (Kept(character) is not '\0' and var kept)
                clean.Append(kept);
        return TextSteps.WithFewMarks(clean.ToString());
    }

    private char Kept(char character) => RichText.Shown(character) is var shown && shown == '\n' && !isMultiline ? ' ' : shown;

    private void SetText(string? value, bool raises)
    {
        value = TextSteps.Cut(Clean(value ?? ""), Limit);
        if (value == text)
        {
            Waken();
            return;
        }
        text = value;
        (caret, anchor) = (Math.Min(caret, text.Length), Math.Min(anchor, text.Length));
        Waken();
        if (raises)
            OnChange.Invoke(text);
    }

    private int IndexAt(Vector2 screenPoint)
    {
        if (label is null || label.Rect.ScreenToLocal(screenPoint) is not { } point)
            return text.Length;
        var shown = label.LayOut();
        return shown.IndexAt(point - label.Origin(shown));
    }

    /// <summary>The caret shows itself at once when something happens.</summary>
    private void Waken()
    {
        wakenedAt = World.Clock.RealNow;
        Show();
    }

    private void Show()
    {
        placeholder?.Owner.SetActive(text.Length == 0);
        if (label is null)
            return;
        label.IsPlain = true;
        label.Wraps = isMultiline;
        label.Text = isSecret ? new string('•', text.Length) : text;
        isCaretShown = IsFocused && (World.Clock.RealNow - wakenedAt) % (2 * BlinkSeconds) < BlinkSeconds;
        label.SetMarks(IsFocused ? new TextMarks(Math.Min(caret, anchor), Math.Max(caret, anchor), caret, isCaretShown) : default);
        label.Shift = IsFocused ? KeepInSight(label) : Vector2.Zero;
    }

    /// <summary>How far the text is moved so that the caret stays inside the field.</summary>
    private Vector2 KeepInSight(Label shown)
    {
        var layout = shown.LayOut();
        var room = shown.Rect.Size;
        var at = shown.Origin(layout) - shown.Shift + layout.CaretAt(caret);
        var (min, max) = (shown.Rect.Min, shown.Rect.Max);
        var shift = shown.Shift;
        if (layout.Extent.X <= room.X)
            shift.X = 0;
        else
            shift.X = Math.Clamp(shift.X, min.X + 2 - at.X, max.X - 4 - at.X);
        if (layout.Extent.Y <= room.Y)
            shift.Y = 0;
        else
            shift.Y = Math.Clamp(shift.Y, min.Y - at.Y + layout.HeightOf(layout.Lines[0]), max.Y - at.Y);
        return shift;
    }
}
