using Sixfold.Engine;
using Sixfold.Game.Combat;

namespace Sixfold.Game.Hud;

/// <summary>Covers the view until the player has a character to look out of.</summary>
public sealed class WaitForAttachPlayerDialog : CharacterMonitor
{
    protected override void OnAppInitialized()
    {
        Panel?.SetActive(true);
        base.OnAppInitialized();
    }

    protected override void OnAttachCharacter(SceneObject? character)
    {
        if (character is not null && this.Exists())
            Panel?.SetActive(false);
    }

    private SceneObject? Panel => Transform.ChildCount > 0 ? Transform.GetChild(0).Owner : null;
}
