namespace Sixfold.Game.Data;

public enum SkinClass
{
    Masks = 0,
    Costumes = 1,
    Insignias = 2,
    Gloves = 3,
    Tshirts = 4,
    Pants = 5,
    Glasses = 6,
}
