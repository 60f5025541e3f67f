using Sixfold.Engine;

namespace Sixfold.Game.Arsenal;

/// <summary>A tab of a <see cref="CustomizeMenu"/>: its button, its page, and what happens when it is chosen.</summary>
public sealed class CustomizeMenuData
{
    public CustomizeMenuItem? Item;
    public GameEvent MenuEvent = new();
    public SceneObject? TabView;

    /// <summary>Choosing it leaves the look of the buttons as it is.</summary>
    public bool DontToggle;
}
