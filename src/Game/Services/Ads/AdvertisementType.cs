namespace Sixfold.Game.Services;

/// <summary>Where an advertisement is shown.</summary>
public enum AdvertisementType
{
    DoubleReward = 0,
    MatchFinished = 1,
    OpeningChest = 2,
    Keys1 = 3,
    OpenCandy = 4,
    FightBanner = 5,
}
