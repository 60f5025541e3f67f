using Sixfold.Engine;

namespace Sixfold.Game.Combat;

/// <summary>Succeeds when an enemy is seen, and makes it the target.</summary>
public sealed class IsWithinSight : FighterTask
{
    /// <summary>Degrees to each side.</summary>
    public float fieldOfViewAngle = 60;

    /// <summary>Metres.</summary>
    public SharedVariable<float> LookRange = new(40);

    public SharedVariable<SceneObject?> Target = new();

    protected override TreeStatus OnUpdate() =>
        CheckPlayers(Target, fieldOfViewAngle, LookRange.Value) ? TreeStatus.Success : TreeStatus.Failure;
}
