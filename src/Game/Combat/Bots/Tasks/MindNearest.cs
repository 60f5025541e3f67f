using System.Numerics;
using Sixfold.Engine;

namespace Sixfold.Game.Combat;

/// <summary>Changes the target to an enemy that is much nearer. Always succeeds.</summary>
public sealed class MindNearest : FighterTask
{
    /// <summary>
    /// How near the other enemy has to be, as a share of the distance to the target. Without it the bot would waver between two at the same
    /// distance.
    /// </summary>
    private const float Share = 0.7f;

    private readonly BotSight sight = new();

    public SharedVariable<SceneObject?> Target = new();

    /// <summary>Degrees to each side.</summary>
    public float fieldOfViewAngle = 60;

    protected override TreeStatus OnUpdate()
    {
        if (Target.Value.Exists()
            && sight.FindNearest(Owner, Fighter.EnemyList, fieldOfViewAngle, Vector3.Distance(Target.Value.Transform.Position, Transform.Position) * Share) is { } nearer)
            Target.Value = BotSight.AimPart(nearer);
        return TreeStatus.Success;
    }
}
