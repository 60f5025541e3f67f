namespace Sixfold.Game.Match;

/// <summary>Events that a room's master raises for the others.</summary>
public enum PhotonNetEvents
{
    /// <summary>The master loads the level, and the others follow.</summary>
    START_LOAD = 100,

    /// <summary>The others need not load yet. Understood, but never sent.</summary>
    CANCEL_LOAD = 101,
}
