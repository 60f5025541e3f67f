using System.Collections;
using Sixfold.Engine;

namespace Sixfold.Game.Demo;

/// <summary>Opens the arena for a walk: no match, only people who go their ways, and a visitor among them.</summary>
public sealed class ArenaWalk : Component
{
    /// <summary>Comes to life once there is ground to stand on.</summary>
    public SceneObject? people;

    protected override void OnFirstFrame() => StartRoutine(Open());

    private IEnumerator Open()
    {
        yield return World.AddScene("Arena");
        // Those who stand there for show would be in the way.
        World.Find("Figures")?.Destroy();
        people?.SetActive(true);
    }
}
