namespace Sixfold.Online.Backend;

/// <summary>Numbers are part of the protocol; players see some of them in alerts.</summary>
public enum BackendErrorCode
{
    /// <summary>No answer, or none that makes sense.</summary>
    Unreachable = 1,

    /// <summary>It isn't the server that the player has met there, or that the address names. Nothing was sent.</summary>
    OtherServer = 2,
    InvalidRequest = 1000,

    /// <summary>No account belongs to this login, id or name.</summary>
    AccountNotFound = 1001,

    /// <summary>The identity's password or sign-in code is wrong or has run out.</summary>
    WrongCredentials = 1003,

    /// <summary>Another account has this display name.</summary>
    NameNotAvailable = 1009,

    /// <summary>The device or identity is linked to another account.</summary>
    LinkedToOtherAccount = 1012,

    /// <summary>A value isn't the one any more that the request named. Nothing was stored.</summary>
    HasChanged = 1013,

    /// <summary>The session is missing or has run out. Log in again.</summary>
    NotLoggedIn = 1074,

    /// <summary>The server's disk refused the write. What was stored before is unharmed.</summary>
    StorageFull = 1131,
    TooManyRequests = 1199,
    ServerError = 1500,
}
