namespace Sixfold.Game.Data;

/// <summary>What content can give to players who have chosen none. All that they can choose are <see cref="GameSettings.AllLanguages"/>.</summary>
public enum Languages
{
    System = -1,
    English = 0,
    Russian = 1,
    German = 2,
    Spanish = 3,
    Spanish_LATAM = 4,
    French = 5,
    Portuguese = 6,
    Portuguese_BR = 7,
    Turkish = 8,
    Thai = 9,
}
