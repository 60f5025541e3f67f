namespace Sixfold.Online.Backend;

/// <summary>How a player stands with the server.</summary>
public enum BackendPresence
{
    /// <summary>
    /// The player hasn't logged in yet, or the server doesn't know the login: it has run out, or another server has taken the place.
    /// </summary>
    LoggedOut,

    Online,

    /// <summary>The server doesn't answer. The login may still hold when it comes back.</summary>
    Silent,
}
