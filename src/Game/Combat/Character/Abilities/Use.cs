namespace Sixfold.Game.Combat;

/// <summary>Fires, stabs or throws what lies in the hand: one start is one use.</summary>
public sealed class Use : ItemAbility
{
    public override bool CanStartAbility() => false;
}
