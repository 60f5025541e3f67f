using Sixfold.Engine;

namespace Sixfold.Game.Ui;

/// <summary>A tab: its button, its panel, and what happens when it is chosen.</summary>
public sealed class ToggleSubMenuData
{
    public ToggleSubMenuItem? Item;
    public GameEvent MenuEvent = new();
    public SceneObject? TabView;

    /// <summary>Choosing it leaves the look of the buttons as it is.</summary>
    public bool DontToggle;
}
