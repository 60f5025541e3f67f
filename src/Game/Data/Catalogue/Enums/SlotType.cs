namespace Sixfold.Game.Data;

public enum SlotType
{
    Primary = 0,
    Secondary = 1,
}
