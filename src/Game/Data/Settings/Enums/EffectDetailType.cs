namespace Sixfold.Game.Data;

public enum EffectDetailType
{
    None = -1,
    Low = 0,
    High = 1,
}
