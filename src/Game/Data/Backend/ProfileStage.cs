namespace Sixfold.Game.Data;

/// <summary>How the profile on this device stands to the account's copy on the backend.</summary>
public enum ProfileStage
{
    /// <summary>The player goes on with the profile here, but nothing is uploaded until the next login has compared the copies.</summary>
    Apart = 0,

    /// <summary>The game starts, and it isn't settled yet which copy holds. What is saved meanwhile is not the player's progress.</summary>
    LoggingIn = 1,

    /// <summary>The account has another profile, and the player has to choose between the two.</summary>
    Asking = 2,

    /// <summary>The player plays on this device, and every change is uploaded.</summary>
    Here = 3,

    /// <summary>
    /// The player plays on this device, but another device wrote the account's copy, and nothing shows that it is the player's. That copy
    /// isn't taken over, and nothing is uploaded over it.
    /// </summary>
    Guest = 4,

    /// <summary>The player went on with another program. Nothing is uploaded until the player comes back to this one.</summary>
    Elsewhere = 5,

    /// <summary>The device moves to another account, so requests made now may speak for either of the two.</summary>
    Moving = 6,
}
