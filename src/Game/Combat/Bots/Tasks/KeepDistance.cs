using Sixfold.Engine;

namespace Sixfold.Game.Combat;

/// <summary>Comes nearer to the target or steps back from it, while the tree goes on at once.</summary>
public sealed class KeepDistance : FighterTask
{
    /// <summary>How far one retreat leads, in metres.</summary>
    private const float Retreat = 4;

    public SharedVariable<SceneObject?> Target = new();

    /// <summary>Metres; nearer than this it steps back.</summary>
    public SharedVariable<float> near = new(6);

    /// <summary>Metres; farther than this, or than its weapon reaches, it comes nearer.</summary>
    public SharedVariable<float> far = new(16);

    /// <summary>Metres a second.</summary>
    public SharedVariable<float> speed = new(3);

    protected override TreeStatus OnUpdate()
    {
        if (!Target.Value.Exists() || Agent is null)
            return TreeStatus.Failure;
        var (at, foe) = (Transform.Position, Target.Value.Transform.Position);
        var way = (foe - at) with { Y = 0 };
        var distance = way.Length();
        if (distance > Math.Min(far.Value, Fighter.AttackDistance * 0.8f))
            WalkTo(foe, speed.Value, 0);
        else if (distance < near.Value && distance > 0.1f && Navigation.Nearest(at - way / distance * Retreat, 2, out var back))
            WalkTo(back, speed.Value, 0);
        else
            Agent.IsStopped = true;
        return TreeStatus.Success;
    }
}
