namespace Sixfold.Game.Data;

/// <summary>What a double tap does in a match.</summary>
public enum DoubleTapAction
{
    None = 0,
    WeaponSwitch = 1,
    Heal = 2,
    Granade = 3,
}
