namespace Sixfold.Game.Combat;

public sealed class Reload : ItemAbility
{
    public override string InputName => "Reload";

    public override bool CanStartAbility() => false;
}
