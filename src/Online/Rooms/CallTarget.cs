namespace Sixfold.Online.Rooms;

/// <summary>Who runs a remote call. Players who join later never hear of it.</summary>
public enum CallTarget
{
    /// <summary>Everyone. The sender runs it at once, inside the call.</summary>
    All,
    Others,

    /// <summary>The player who is master when the server relays the call.</summary>
    Master,
}
