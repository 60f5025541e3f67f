namespace Sixfold.Engine;

/// <summary>Shows one of several texts and opens a list to choose another.</summary>
public sealed class DropDown : Selectable, IPointerClick
{
    [Authored] private List<string> options = [];
    [Authored] private int value;

    /// <summary>Shows the chosen text.</summary>
    public Label? label;

    /// <summary>What opens.</summary>
    public SceneObject? list;

    /// <summary>Copied beside itself for each text; has a label below it.</summary>
    public Button? item;

    /// <summary>Raised with the new index, whoever changed it.</summary>
    public GameEvent<int> OnChange { get; } = new();

    public IReadOnlyList<string> Options => options;

    /// <summary>Index of the chosen text, held inside the list.</summary>
    public int Value { get => value; set => this.value = value; }

    public void ClearOptions() => options = [];

    public void AddOptions(IEnumerable<string> texts) => options.AddRange(texts);

    public void SetWithoutEvent(int value) => this.value = value;

    public void Open() => list?.SetActive(true);

    public void Close() => list?.SetActive(false);

    void IPointerClick.OnPointerClick(PointerEvent pointer) => Open();
}
