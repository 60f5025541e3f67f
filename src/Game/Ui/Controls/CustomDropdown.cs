using Sixfold.Engine;

namespace Sixfold.Game.Ui;

/// <summary>A list of options. What a click on one does is up to its owner.</summary>
public sealed class CustomDropdown : Component
{
    public CustomDropdownItem? itemPrefab;
    public RectTransform? itemContainer;

    public GameEvent<ItemData> OnValueChanged { get; } = new();

    public void ClearOptions() => itemContainer?.DestroyChildren();

    public void AddOptions(IEnumerable<string> texts)
    {
        foreach (var text in texts)
            AddOption(text);
    }

    public void AddOption(string text) => itemPrefab?.Copy(itemContainer).Init(text);

    /// <summary>An option with its picture.</summary>
    public sealed class ItemData(string text, Sprite? sprite)
    {
        public string Text => text;

        public Sprite? Sprite => sprite;
    }
}
