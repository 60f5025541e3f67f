using Sixfold.Engine;

namespace Sixfold.Game.Hud;

/// <summary>An emoticon that can be shown to another player.</summary>
public sealed class ReactionEmoticonItem : Component
{
    public Image? icon;
    public Color selectColor = Color.White;
    public Color unselectColor = Color.White;

    public event Action<ReactionEmoticonItem>? OnSelect;

    public int Id { get; set; }

    public Sprite? Icon { get => icon?.Sprite; set => icon?.Sprite = value; }

    public void OnClick()
    {
        SelectItem();
        OnSelect?.Invoke(this);
    }

    public void SelectItem() => icon?.Color = selectColor;

    public void UnselectItem() => icon?.Color = unselectColor;
}
