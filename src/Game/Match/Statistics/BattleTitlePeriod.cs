namespace Sixfold.Game.Match;

public enum BattleTitlePeriod
{
    /// <summary>Counting starts over at each death.</summary>
    PerLife = 0,
    PerMatch = 1,
}
