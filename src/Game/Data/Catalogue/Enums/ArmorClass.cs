namespace Sixfold.Game.Data;

public enum ArmorClass
{
    Head = 0,
    LowerBodies = 1,
    UpperBodies = 2,
    Count = 3,
}
