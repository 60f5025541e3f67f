using System.Numerics;
using Sixfold.Engine;
using Sixfold.Game.Combat;
using Sixfold.Game.Core;

namespace Sixfold.Game.Hud;

/// <summary>
/// Hides what only a living player needs, until the player has a character and from the moment of the player's death on. The death screen
/// comes later, after the player has seen the killer.
/// </summary>
public sealed class LifeCurtain : CharacterMonitor
{
    private const float FadeTime = 0.25f;

    public List<CanvasGroup> groups = [];

    /// <summary>Nobody lives yet.</summary>
    protected override void OnAppInitialized()
    {
        foreach (var group in groups)
            group.Alpha = 0;
        base.OnAppInitialized();
    }

    protected override void OnAttachCharacter(SceneObject? character) => Open();

    protected override void Listen(SceneObject character, EventListener ears)
    {
        base.Listen(character, ears);
        ears.Hear(character, CharacterEvents.Death, Close);
        ears.Hear(character, CharacterEvents.Respawn, Open);
    }

    private void Close(Vector3 position, Vector3 force, SceneObject? attacker) => Fade(0);

    private void Open() => Fade(1);

    private void Fade(float alpha)
    {
        foreach (var group in groups)
        {
            Tween.Stop(group);
            group.TweenAlpha(alpha, FadeTime);
        }
    }
}
