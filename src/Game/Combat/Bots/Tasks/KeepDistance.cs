using System.Numerics;
using Sixfold.Engine;
using Sixfold.Game.Core;

namespace Sixfold.Game.Combat;

/// <summary>Comes nearer to the target, steps back from it, or walks about before it, while the tree goes on at once.</summary>
public sealed class KeepDistance : FighterTask
{
    /// <summary>How far one retreat leads, in metres.</summary>
    private const float Retreat = 4;

    /// <summary>How far it walks to one side, in metres.</summary>
    private const float Aside = 3.5f;

    public SharedVariable<SceneObject?> Target = new();

    /// <summary>Metres; nearer than this it steps back.</summary>
    public SharedVariable<float> near = new(6);

    /// <summary>Metres; farther than this, or than its weapon reaches, it comes nearer.</summary>
    public SharedVariable<float> far = new(16);

    /// <summary>Metres a second.</summary>
    public SharedVariable<float> speed = new(3);

    private bool wasFar;

    protected override TreeStatus OnUpdate()
    {
        if (!Target.Value.Exists() || Agent is null)
            return TreeStatus.Failure;
        var (at, foe) = (Transform.Position, Target.Value.Transform.Position);
        var way = (foe - at) with { Y = 0 };
        var distance = way.Length();
        var isFar = distance > Math.Min(far.Value, Fighter.AttackDistance * 0.8f);
        if (isFar)
            WalkTo(foe, speed.Value, 0);
        else if (distance < near.Value && distance > 0.1f && Navigation.Nearest(at - way / distance * Retreat, 2, out var back))
            WalkTo(back, speed.Value, 0);
        else if (wasFar || Agent.IsStopped || Agent.RemainingDistance < 0.5f)
            WalkAside(at);
        wasFar = isFar;
        return TreeStatus.Success;
    }

    /// <summary>Walks to one side, since a fighter who stands still is easy to hit.</summary>
    private void WalkAside(Vector3 at)
    {
        var side = Transform.Right * (URandom.gameplay.Range(0, 2) * 2 - 1);
        if (Navigation.Nearest(at + side * Aside, 1, out var place) && Navigation.IsReachable(at, place))
            WalkTo(place, speed.Value, 0);
        else
            Agent!.IsStopped = true;
    }
}
