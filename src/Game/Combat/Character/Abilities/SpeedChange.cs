namespace Sixfold.Game.Combat;

/// <summary>A sprint. Whoever looks over his sights doesn't run.</summary>
public sealed class SpeedChange : Ability
{
    /// <summary>Factor on the walk.</summary>
    public float SpeedMultiplier => IsActive ? Locomotion.sprintFactor : 1;

    public override bool CanStartAbility() => !Locomotion.IsActive<Aim>();

    public override bool ShouldStopActiveAbility(Ability starting) => starting is Aim;
}
