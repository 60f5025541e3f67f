namespace Sixfold.Game.Data;

/// <summary>A player with whom the local player has dealt as a friend, from the first request on.</summary>
public sealed class UserFriendRecord : WriteableDBRecord
{
    private static readonly TimeSpan Lifetime = TimeSpan.FromDays(4);

    [DBField("friendStatus", 0, true, "0", true)] public int friendStatus;

    /// <summary>The friend's backend id.</summary>
    [DBField("friendID", 0, true, "", true)] public string friendID = "";

    [DBField("friendName", 0, true, "", true)] public string friendName = "";
    [DBField("friendAvaId", 0, true, "0", true)] public int friendAvaId;
    [DBField("updateStatusDateTime")] public DateTime updateStatusDateTime;

    /// <summary>The friend's status, as the chat tells it; not stored.</summary>
    public int onlineStatus;

    public bool joinGameDisabled, invitedInGame, invitedInLobby, isCheater;

    /// <summary>Setting it also notes when. A request that is repeated keeps its age.</summary>
    public FriendStatus FriendStatus
    {
        get => (FriendStatus)friendStatus;
        set
        {
            if (value != FriendStatus.WaitPlayerConfirmation || value != FriendStatus)
                updateStatusDateTime = DateTime.UtcNow;
            friendStatus = (int)value;
        }
    }

    /// <summary>UTC.</summary>
    public DateTime StatusDate
    {
        get => updateStatusDateTime;
        set => updateStatusDateTime = value;
    }

    /// <summary>Refused and forgotten requests are kept for some days only.</summary>
    internal bool IsExpired =>
        (FriendStatus == FriendStatus.None || FriendStatus.HasFlag(FriendStatus.PlayerRejected))
        && DateTime.UtcNow - updateStatusDateTime >= Lifetime;
}
