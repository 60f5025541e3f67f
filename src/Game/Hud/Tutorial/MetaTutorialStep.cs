using Sixfold.Engine;

namespace Sixfold.Game.Hud;

/// <summary>A step of the lobby's first walk. Its view lies over everything while it runs.</summary>
public sealed class MetaTutorialStep : TutorialStep
{
    /// <summary>Runs when the step begins.</summary>
    public GameEvent action = new();
}
