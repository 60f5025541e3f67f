using Sixfold.Engine;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Hud;

/// <summary>A line that can be said to another player.</summary>
public sealed class ReactionMessageItem : Component
{
    public Label? text;
    public Color selectColor = Color.White;
    public Color unselectColor = Color.White;

    public event Action<ReactionMessageItem>? OnSelect;

    /// <summary>The text's id, by which it travels.</summary>
    public string Id { get; set; } = "";

    public string Message { get => text?.Text ?? ""; set => text.Write(value); }

    public void OnClick()
    {
        SelectItem();
        OnSelect?.Invoke(this);
    }

    public void SelectItem() => text?.Color = selectColor;

    public void UnselectItem() => text?.Color = unselectColor;
}
