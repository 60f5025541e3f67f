namespace Sixfold.Game.Match;

/// <summary>What a title is earned for.</summary>
public enum BattleTitleType
{
    /// <summary>More than half of all shots hit a head.</summary>
    Headshots = 0,
    HeadshotKills = 1,

    /// <summary>Four kills in a row.</summary>
    MostFourKill = 2,
    FirstBlood = 3,
    Kills = 4,

    /// <summary>Five kills in a row.</summary>
    Aces = 5,
    TimeAlive = 6,
    UtilityDamage = 7,

    /// <summary>Kills with one class of weapons.</summary>
    ClassKills = 8,
    AvgDamage = 9,
    Deathes = 10,
    Assist = 11,
    Experience = 12,

    /// <summary>All that the player carries costs less than this.</summary>
    LessInventoryPrice = 13,
    GrossInventoryPrice = 14,
    Rating = 15,

    /// <summary>At least so many steps.</summary>
    FootstepsCountG = 16,

    /// <summary>Fewer steps than this.</summary>
    FootstepsCountL = 17,
}
