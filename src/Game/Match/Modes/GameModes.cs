namespace Sixfold.Game.Match;

/// <summary>What is played in a room, as <see cref="MatchRoom"/> tells.</summary>
public enum GameModes
{
    Deathmatch = 0,
    Zombie = 1,
    Tutorial = 2,

    /// <summary>Team deathmatch on the blueprint maps.</summary>
    Blueprint = 3,
}
