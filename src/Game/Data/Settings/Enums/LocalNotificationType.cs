namespace Sixfold.Game.Data;

public enum LocalNotificationType
{
    None = 0,
    ChestOpen = 1,
    FreeChestReady = 2,
    NewDailyMission = 3,
    ReadyForChestOpen = 4,
    NextDayLaunch24 = 5,
    NextDayLaunch48 = 6,
    KeyBankFull = 7,
}
