using Sixfold.Engine;

namespace Sixfold.Game.Ui;

/// <summary>Hands a click on.</summary>
public sealed class CustomCheckbox : Component, IPointerClick
{
    public Action? onClick { get; set; }

    void IPointerClick.OnPointerClick(PointerEvent pointer) => onClick?.Invoke();
}
