namespace Sixfold.Game.Data;

/// <summary>Friends and requests, by the other player's backend id.</summary>
public sealed class UserFriendsTable(bool checkRecordsHash) : UserKeyTable<string, UserFriendRecord>("UserFriends", checkRecordsHash)
{
    /// <summary>More can't be added.</summary>
    public const int MaxFriends = 50;

    /// <summary>
    /// Requests of others that wait for an answer. Half of them are the first that came, which nobody pushes off the list; the others are the last.
    /// </summary>
    private const int MaxRequests = 20;

    /// <summary>
    /// Refusals that are remembered. Strangers who want to join a match are refused unasked, and a list of thousands would cost the player the
    /// chat, which accepts no such list.
    /// </summary>
    private const int MaxRefusals = 100;

    /// <summary>Friends and open requests.</summary>
    public int FriendsCount => this.Count(record => record.FriendStatus != FriendStatus.None && !record.FriendStatus.HasFlag(FriendStatus.PlayerRejected));

    /// <summary>No friend can be added. Requests of others don't count, or strangers could fill the list.</summary>
    public bool IsFull => FriendsCount - this.Count(IsRequest) >= MaxFriends;

    /// <summary>Requests and refusals, as far as they are too many.</summary>
    public IEnumerable<UserFriendRecord> Surplus =>
        AllBut(MaxRequests / 2, this.Where(IsRequest).OrderBy(static record => record.StatusDate).Skip(MaxRequests / 2)).Concat(AllBut(MaxRefusals, this.Where(IsRefusal)));

    /// <param name="checkDate">Remove the record if its time is over.</param>
    public UserFriendRecord? GetFriendRecord(string? friendId, bool checkDate)
    {
        if (string.IsNullOrWhiteSpace(friendId) || Find(friendId) is not { } record)
            return null;
        if (!checkDate || !record.IsExpired)
            return record;

        RemoveItem(friendId);
        return null;
    }

    /// <summary>How the friendship stands here; None for whoever isn't in the list.</summary>
    public FriendStatus GetFriendStatus(string? friendId) => GetFriendRecord(friendId, true)?.FriendStatus ?? FriendStatus.None;

    /// <summary>Adds or updates a friend. True for a new one.</summary>
    public bool AddItem(string? friendId, FriendStatus status, string friendName, int friendAvaId, bool autoSave, Action<UserFriendRecord>? extraDataAction = null)
    {
        if (string.IsNullOrWhiteSpace(friendId))
            return false;

        var known = GetFriendRecord(friendId, true);
        var record = known ?? Make(friendId);
        record.friendName = friendName;
        record.friendAvaId = friendAvaId;
        record.FriendStatus = status;
        extraDataAction?.Invoke(record);
        if (autoSave)
            record.Save();
        return known == null;
    }

    public bool RemoveItem(string? friendId)
    {
        if (GetFriendRecord(friendId, false) is not { } record)
            return false;

        record.Delete();
        return true;
    }

    public void RemoveExpiredRecords()
    {
        foreach (var record in this.Where(record => record.IsExpired).ToList())
            RemoveItem(record.friendID);
    }

    private static IEnumerable<UserFriendRecord> AllBut(int newest, IEnumerable<UserFriendRecord> records) =>
        records.OrderByDescending(static record => record.StatusDate).Skip(newest);

    private static bool IsRefusal(UserFriendRecord record) => record.FriendStatus.HasFlag(FriendStatus.PlayerRejected);

    private static bool IsRequest(UserFriendRecord record) => record.FriendStatus == FriendStatus.WaitPlayerConfirmation;

    protected override string GetKey(UserFriendRecord record) => record.friendID;

    protected override void SetKey(UserFriendRecord record, string key) => record.friendID = key;

    protected override bool IsKey(string key) => !string.IsNullOrWhiteSpace(key);
}
