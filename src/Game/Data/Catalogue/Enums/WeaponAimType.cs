namespace Sixfold.Game.Data;

/// <summary>How much a weapon's sight enlarges.</summary>
public enum WeaponAimType
{
    None = 0,
    X2 = 2,
    X4 = 4,
    X12 = 12,
}
