namespace Sixfold.Game.Match;

/// <summary>Events of a match's room. All but the last are the master's, for the others.</summary>
public enum PhotonNetEvents
{
    /// <summary>The master loads the level, and the others follow.</summary>
    START_LOAD = 100,

    /// <summary>The others need not load yet. Understood, but never sent.</summary>
    CANCEL_LOAD = 101,

    /// <summary>
    /// The server reminds the master of a player who has loaded the level and has no team. A master who gives none is replaced.
    /// </summary>
    WAITS_FOR_TEAM = 102,
}
