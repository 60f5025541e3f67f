namespace Sixfold.Game.Data;

public enum ConsumableClass
{
    MedKit = 0,
    Adrenaline = 1,
}
