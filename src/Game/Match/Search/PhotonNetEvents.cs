namespace Sixfold.Game.Match;

/// <summary>Events that a room's master raises for the others.</summary>
public enum PhotonNetEvents
{
    /// <summary>He loads the level, and they follow.</summary>
    START_LOAD = 100,

    /// <summary>They need not load yet. Understood, but never sent.</summary>
    CANCEL_LOAD = 101,
}
