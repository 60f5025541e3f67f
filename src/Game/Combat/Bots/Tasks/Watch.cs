using Sixfold.Engine;
using Sixfold.Game.Core;

namespace Sixfold.Game.Combat;

/// <summary>Keeps turned to the target for a moment without a shot: as long as it takes to react, or between two bursts.</summary>
public sealed class Watch : FighterTask
{
    public SharedVariable<SceneObject?> Target = new();

    /// <summary>Seconds. The pause is drawn between the two each time.</summary>
    public SharedVariable<float> min = new(0.1f);

    public SharedVariable<float> max = new(0.4f);

    /// <inheritdoc cref="LookTo.angularSpeed"/>
    public float angularSpeed = 10;

    private float left;

    protected override void OnStart()
    {
        left = URandom.gameplay.Range(min.Value, max.Value);
        // Otherwise the agent would turn the body back to where it walks.
        Agent?.angularSpeed = 0;
    }

    protected override TreeStatus OnUpdate()
    {
        // Don't turn in the last frame: the next task turns the body in the same one.
        if ((left -= Delta) <= 0)
            return TreeStatus.Success;
        if (Target.Value.Exists())
            Transform.TurnTowards(Target.Value.Transform.Position, angularSpeed, Delta);
        return TreeStatus.Running;
    }
}
