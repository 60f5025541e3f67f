namespace Sixfold.Game.Match;

/// <summary>Events of a match's room. They are the master's, for the others.</summary>
public enum PhotonNetEvents
{
    /// <summary>The master loads the level, and the others follow.</summary>
    START_LOAD = 100,

    /// <summary>The others need not load yet. Understood, but never sent.</summary>
    CANCEL_LOAD = 101,
}
