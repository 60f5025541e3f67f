using Sixfold.Engine;
using Sixfold.Game.Core;

namespace Sixfold.Game.Ui;

/// <summary>A tile that stands for a level and can be chosen. Only for whoever builds on the game, which itself uses <c>ChooseLevelDialog</c>.</summary>
public sealed class BlueprintMapModeCustomToggleButton : DIBehaviour
{
    /// <summary>Shown while it is chosen, and while it isn't.</summary>
    public SceneObject? border, disable_shadow;

    public bool Selected { get; private set; } = true;

    public int BlueprintLevel { get; private set; }

    public void SetBlueprintLevel(int level) => BlueprintLevel = level;

    /// <summary>For the toggle.</summary>
    public void OnValueChanged(bool value)
    {
        UISoundType.DefaultButtonClick.Play();
        Selected = value;
        border.SafeSetActive(value);
        disable_shadow.SafeSetActive(!value);
    }
}
