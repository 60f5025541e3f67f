namespace Sixfold.Game.Data;

public enum QualityType
{
    VeryLow = 0,
    Low = 1,
    Medium = 2,
    High = 3,
}
