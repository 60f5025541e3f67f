namespace Sixfold.Game.Match;

/// <summary>How far this client has come into the match.</summary>
public enum PlayerSpawnStates
{
    /// <summary>The client has reported to the master, who hasn't answered yet.</summary>
    SendReady = 0,
    TeamRecived = 1,
    Spawned = 2,
}
