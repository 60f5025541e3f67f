namespace Sixfold.Online;

/// <summary>Why a connection to rooms, chat or voice ended, or never came to be.</summary>
public enum DisconnectCause
{
    None,

    /// <summary>This client asked for it.</summary>
    Requested,

    /// <summary>No server answered.</summary>
    Unreachable,

    /// <summary>The server speaks another protocol, isn't the region asked for, or cut this client off a moment ago.</summary>
    Refused,

    /// <summary>The token is wrong or has run out.</summary>
    BadCredentials,

    ServerFull,

    /// <summary>The connection was open and fell silent.</summary>
    Lost,

    /// <summary>The server said that it stops.</summary>
    ServerStopped,

    /// <summary>The server cut this client off for what it sent.</summary>
    Banned,

    /// <summary>The same player connected from somewhere else.</summary>
    Replaced,
}
