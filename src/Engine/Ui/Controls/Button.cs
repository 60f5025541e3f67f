namespace Sixfold.Engine;

/// <summary>Does something when clicked.</summary>
public sealed class Button : Selectable, IPointerClick
{
    public GameEvent OnClick { get; } = new();

    /// <summary>As if a person had clicked; does nothing on a dead button.</summary>
    public void Click()
    {
        if (IsInteractable)
            OnClick.Invoke();
    }

    void IPointerClick.OnPointerClick(PointerEvent pointer)
    {
        if (pointer.Button == MouseButton.Left)
            Click();
    }
}
