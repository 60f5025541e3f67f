using Sixfold.Engine;

namespace Sixfold.Game.Match;

/// <summary>Two teams, one point for each kill, a fixed time.</summary>
public sealed class TeamDeathmatchGameMode : BaseGameMode
{
    /// <summary>To be called on every client when somebody dies.</summary>
    /// <param name="killer">Null when nobody else had a hand in it.</param>
    /// <param name="attackers">Who else hurt him lately, without the killer.</param>
    /// <param name="target">Who died.</param>
    /// <param name="idWeaponUpgrade">What killed him.</param>
    /// <param name="isHeadshot">Whether the last hit was to the head.</param>
    public void KillReport(SceneObject? killer, IReadOnlyList<SceneObject?>? attackers, SceneObject target, int idWeaponUpgrade, bool isHeadshot) { }
}
