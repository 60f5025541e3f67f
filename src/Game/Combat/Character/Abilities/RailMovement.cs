namespace Sixfold.Game.Combat;

/// <summary>Walks the character along given places, whatever the player does.</summary>
public sealed class RailMovement : Ability
{
    public override bool CanStartAbility() => false;
}
