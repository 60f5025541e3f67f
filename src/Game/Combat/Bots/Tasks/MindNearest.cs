using System.Numerics;
using Sixfold.Engine;

namespace Sixfold.Game.Combat;

/// <summary>Takes a foe for the target who is much nearer than the one it has. Always succeeds.</summary>
public sealed class MindNearest : FighterTask
{
    /// <summary>How near he has to be, as a share of the way to the target: two at one distance would make it waver.</summary>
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
