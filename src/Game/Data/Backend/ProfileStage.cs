namespace Sixfold.Game.Data;

/// <summary>How the profile on this device stands to the account's copy on the backend.</summary>
public enum ProfileStage
{
    /// <summary>The player goes on with what is here. Nothing is uploaded until the next login has compared the copies.</summary>
    Apart = 0,

    /// <summary>The game starts, and which copy holds isn't settled: what is saved meanwhile is none of the player's doing.</summary>
    LoggingIn = 1,

    /// <summary>The account has another profile, and only the player knows which one he wants.</summary>
    Asking = 2,

    /// <summary>The player is here, and the backend gets what he does.</summary>
    Here = 3,

    /// <summary>
    /// The player is here, but the account's copy was written by another device that nobody has shown to be his. It isn't taken up, and
    /// nothing takes its place.
    /// </summary>
    Guest = 4,

    /// <summary>The player went on with another program. Until he comes back, nothing is uploaded.</summary>
    Elsewhere = 5,

    /// <summary>The device moves to another account, so requests made now may be that one's.</summary>
    Moving = 6,
}
