using Sixfold.Engine;

namespace Sixfold.Game.Ui;

/// <summary>An option of a <see cref="CustomDropdown"/>.</summary>
public sealed class CustomDropdownItem : Component
{
    public Button? itemButton;
    public SceneObject? selectMark;
    public Label? itemTitle;

    public void Init(string text) => itemTitle.Write(text);
}
