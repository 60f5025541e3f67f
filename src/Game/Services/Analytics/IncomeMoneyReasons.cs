namespace Sixfold.Game.Services;

public enum IncomeMoneyReasons
{
    LevelUp = 0,
    TankUpgrade = 1,
    ConvertHardToSoft = 2,
    IapShop = 3,
    DailyMission = 4,
    LobbyChestOpen = 5,
    ShopChest = 6,
    IapOffer = 7,
    LobbyChestUnlockNow = 8,
    ShopFreeChest = 9,
    MatchEnd = 10,
    MatchEndAdv = 11,
    TrophyRoad = 12,
}
