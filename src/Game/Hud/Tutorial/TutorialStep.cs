using Sixfold.Engine;

namespace Sixfold.Game.Hud;

/// <summary>What a lesson says, and what points at its control.</summary>
public class TutorialStep
{
    public int step;

    /// <summary>Locale ids.</summary>
    public string title = "", description = "";

    /// <summary>Shown during the step. Its first child moves to the control that the step is about.</summary>
    public SceneObject? viewObject;
}
