namespace Sixfold.Game.Combat;

/// <summary>What a thing is made of, for those who shoot at it or walk on it.</summary>
public enum SurfaceType
{
    Stone = 0,
    Earth = 1,
    Wood = 2,
    Metal = 3,
    Flesh = 4,
    Armour = 5,
}
