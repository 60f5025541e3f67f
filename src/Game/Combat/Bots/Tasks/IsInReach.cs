using Sixfold.Engine;

namespace Sixfold.Game.Combat;

/// <summary>Succeeds while a blow would hit the target.</summary>
public sealed class IsInReach : TreeTask
{
    /// <summary>Degrees to each side.</summary>
    public float fieldOfViewAngle = 50;

    /// <summary>Metres.</summary>
    public float reach = 1.7f;

    public SharedVariable<SceneObject?> Target = new();

    protected override TreeStatus OnUpdate() =>
        Target.Value.Exists() && Transform.CanTouch(Target.Value.Transform, reach)
            && Transform.AngleTo((Target.Value.Transform.Position - Transform.Position) with { Y = 0 }) < fieldOfViewAngle
            ? TreeStatus.Success
            : TreeStatus.Failure;
}
