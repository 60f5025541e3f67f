namespace Sixfold.Game.Services;

public enum OutcomeMoneyReasons
{
    None = 0,
    LobbyChestUnlockNow = 1,
    ShopChestUnlockNow = 2,
    FastConvertHardToSoft = 3,
    ShopSlotTank = 4,
    SkillUpgrade = 5,
    ConvertHardToSoft = 6,
    TankUpgrade = 7,
    ResultChestUnlockNow = 8,
    BuyCards = 9,
    BuyTank = 10,
}
