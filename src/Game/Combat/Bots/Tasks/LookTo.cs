using Sixfold.Engine;

namespace Sixfold.Game.Combat;

/// <summary>Turns round to the target, about the upright axis only.</summary>
public sealed class LookTo : FighterTask
{
    /// <summary>Degrees at which it looks straight enough.</summary>
    private const float Tolerance = 5;

    public SharedVariable<SceneObject?> targetLook = new();

    /// <summary>The share of what is missing that a second would turn, if it turned as in its first moment.</summary>
    public float angularSpeed = 10;

    protected override TreeStatus OnUpdate()
    {
        if (!targetLook.Value.Exists())
            return TreeStatus.Failure;
        // Otherwise the agent would turn the body back to where it walks.
        if (Agent is not null)
            Agent.angularSpeed = 0;
        return Transform.TurnTowards(targetLook.Value.Transform.Position, angularSpeed, Delta) < Tolerance ? TreeStatus.Success : TreeStatus.Running;
    }
}
