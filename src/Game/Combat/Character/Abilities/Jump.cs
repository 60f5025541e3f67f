namespace Sixfold.Game.Combat;

/// <summary>Lasts from the leap until the feet are on the ground again.</summary>
public sealed class Jump : Ability
{
    private bool hasLeft;

    public override string InputName => "Jump";

    protected internal override bool AbilityWillStart() => Locomotion.Leap();

    protected internal override void AbilityStarted() => hasLeft = false;

    protected internal override void Update()
    {
        hasLeft |= !Locomotion.Grounded;
        if (hasLeft && Locomotion.Grounded)
            Stop();
    }
}
