namespace Sixfold.Game.Data;

/// <summary>What a player did in a match that deserves a badge or a line.</summary>
public enum PlayerPlayingEvent
{
    Kill = 0,
    Headshot = 1,
    Assist = 2,
    Emoticon = 3,
    DoubleKill = 4,
    TripleKill = 5,
    QuadKill = 6,
    Rampage = 7,
    KnifeKill = 8,
    GrenadeKill = 9,
    None = 10,
    Message = 11,
    NewUsualBattleSeasonLevel = 12,
    NewPremiumBattleSeasonLevel = 13,
    NewPremiumPlusBattleSeasonLevel = 14,
}
