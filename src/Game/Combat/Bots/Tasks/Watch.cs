using Sixfold.Engine;
using Sixfold.Game.Core;

namespace Sixfold.Game.Combat;

/// <summary>Keeps turned to the target for a moment without a shot: to find it, or between two bursts.</summary>
public sealed class Watch : FighterTask
{
    public SharedVariable<SceneObject?> Target = new();

    /// <summary>Seconds; each time one between the two.</summary>
    public float min = 0.1f;

    public float max = 0.4f;

    /// <inheritdoc cref="LookTo.angularSpeed"/>
    public float angularSpeed = 10;

    private float left;

    protected override void OnStart() => left = URandom.gameplay.Range(min, max);

    protected override TreeStatus OnUpdate()
    {
        if (Target.Value.Exists())
            Transform.TurnTowards(Target.Value.Transform.Position, Delta * angularSpeed);
        return (left -= Delta) > 0 ? TreeStatus.Running : TreeStatus.Success;
    }
}
