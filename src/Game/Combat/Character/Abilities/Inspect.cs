namespace Sixfold.Game.Combat;

/// <summary>Turns the weapon before the eyes.</summary>
public sealed class Inspect : ItemAbility
{
    public override string InputName => "Inspect";

    public override bool CanStartAbility() => false;
}
