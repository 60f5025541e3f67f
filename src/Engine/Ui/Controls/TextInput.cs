namespace Sixfold.Engine;

/// <summary>A field to write in, with caret, selection and clipboard. It shows what is written as plain characters.</summary>
public sealed class TextInput : Selectable
{
    [Authored] private string text = "";
    [Authored] private int characterLimit;
    [Authored] private bool isMultiline;
    [Authored] private bool isReadOnly;

    /// <summary>Shows what is written.</summary>
    public Label? label;

    /// <summary>Seen while nothing is written.</summary>
    public Label? placeholder;

    /// <summary>Raised with the whole text at every change, whoever made it.</summary>
    public GameEvent<string> OnChange { get; } = new();

    /// <summary>Enter was struck.</summary>
    public GameEvent<string> OnSubmit { get; } = new();

    /// <summary>Writing ended, by Enter, Escape or a press elsewhere.</summary>
    public GameEvent<string> OnEndEdit { get; } = new();

    public GameEvent<string> OnSelect { get; } = new();

    public string Text { get => text; set => text = value; }

    /// <summary>0 is no limit but that of 10,000 characters.</summary>
    public int CharacterLimit { get => characterLimit; set => characterLimit = value; }

    public bool IsMultiline { get => isMultiline; set => isMultiline = value; }

    public bool IsReadOnly { get => isReadOnly; set => isReadOnly = value; }

    /// <summary>Where the next character goes.</summary>
    public int Caret { get; set; }

    /// <summary>The other end of the selection; equal to the caret when nothing is selected.</summary>
    public int Anchor { get; set; }

    public void SetWithoutEvent(string value) => text = value;

    /// <summary>Begins writing, as a press on it does.</summary>
    public void StartEditing() => World.Module<PointerModule>().Focus(Owner);

    public void StopEditing()
    {
        if (IsFocused)
            World.Module<PointerModule>().Focus(null);
    }
}
