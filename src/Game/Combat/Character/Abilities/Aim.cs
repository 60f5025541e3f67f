namespace Sixfold.Game.Combat;

/// <summary>Looks over the sights.</summary>
public sealed class Aim : ItemAbility
{
    public override string InputName => "Fire2";

    public override AbilityInput Input => AbilityInput.Hold;
}
