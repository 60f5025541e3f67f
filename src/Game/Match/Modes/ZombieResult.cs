namespace Sixfold.Game.Match;

/// <summary>How a zombie level ended, for the screen that rewards it.</summary>
public sealed record ZombieResult(bool IsWin, int Kills, int Headshots)
{
    public static ZombieResult? Read(object? data) =>
        data is object[] and [bool isWin, int kills, int headshots] ? new ZombieResult(isWin, kills, headshots) : null;

    public object[] Write() => [IsWin, Kills, Headshots];
}
