namespace Sixfold.Game.Data;

/// <summary>The tabs of the shop.</summary>
public enum ShopItemCategories
{
    Case = 0,
    Gold = 1,
    Cash = 2,
    Keys = 3,
    Guns = 4,
    VIP = 5,
}
