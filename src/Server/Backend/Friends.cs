using Sixfold.Online.Backend;

namespace Sixfold.Server.Backend;

/// <summary>The players whom each player has as friends. The other side isn't asked.</summary>
internal sealed class Friends(BackendStore store)
{
    private const int MaxFriends = 500;

    public void Add(string player, string friend) => store.Do(step =>
    {
        if (friend == player || step.Text("SELECT id FROM players WHERE id = $0", friend) is null)
            throw new BackendException(BackendErrorCode.AccountNotFound, "There is no such player.");

        step.Execute("INSERT OR IGNORE INTO friends VALUES ($0, $1)", player, friend);
        Accounts.Require(step.Number("SELECT COUNT(*) FROM friends WHERE player = $0", player) <= MaxFriends, "These are too many friends.");
    });

    public void Remove(string player, string friend) =>
        store.Do(step => { step.Execute("DELETE FROM friends WHERE player = $0 AND friend = $1", player, friend); });

    public List<FriendInfo> List(string player) => store.Do(step => step.Query(
        "SELECT id, name, avatar FROM friends JOIN players ON id = friend WHERE player = $0 ORDER BY name",
        row => new FriendInfo(row.GetString(0), row.GetText(1), row.GetText(2)), player));
}
