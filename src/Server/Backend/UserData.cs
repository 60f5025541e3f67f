using Sixfold.Online.Backend;

namespace Sixfold.Server.Backend;

/// <summary>Texts that the game keeps for each player, under keys of its own.</summary>
internal sealed class UserData(BackendStore store)
{
    private const int MaxKeys = 100;
    private const int MaxChanges = 10;
    private const int MaxKeyLength = 100;
    public const int MaxValueLength = 1_000_000;

    /// <summary>Bytes of all values of one player. A profile, its last good copy and a damaged one take a small part of it.</summary>
    private const int MaxTotalSize = 4 * 1024 * 1024;

    /// <param name="claim">Told how many bytes are about to be read, and may refuse.</param>
    public Dictionary<string, UserDataValue> Read(string player, string viewer, IReadOnlyList<string> keys, Action<long> claim)
    {
        Accounts.Require(keys.Count <= MaxKeys, "These are too many keys.");
        return store.Do(step =>
        {
            var values = new Dictionary<string, UserDataValue>();
            claim(keys.Distinct().Sum(key => (long)step.Number(
                "SELECT IFNULL(SUM(octet_length(value)), 0) FROM userData WHERE player = $0 AND key = $1 AND (isPublic OR player = $2)", player, key, viewer)));
            foreach (var key in keys.Distinct())
            {
                var found = step.Query("SELECT value, isPublic FROM userData WHERE player = $0 AND key = $1 AND (isPublic OR player = $2)",
                    row => new UserDataValue(row.GetString(0), row.GetBoolean(1)), player, key, viewer);
                if (found.Count > 0)
                    values[key] = found[0];
            }

            return values;
        });
    }

    public void Write(string player, string key, string value, bool isPublic) => store.Do(step =>
    {
        Write(step, player, key, value, isPublic);
        CheckSize(step, player);
    });

    /// <summary>
    /// Several devices of one player write here, so a change is refused when the device hasn't seen the value that it would replace.
    /// </summary>
    public void Change(string player, IReadOnlyList<UserDataChange> changes)
    {
        Accounts.Require(changes.Count <= MaxChanges, "These are too many changes.");
        store.Do(step =>
        {
            foreach (var (key, value, former, isPublic) in changes)
            {
                if (former is not null && UserDataChange.NameOf(step.Text("SELECT value FROM userData WHERE player = $0 AND key = $1", player, key)) != former)
                    throw new BackendException(BackendErrorCode.HasChanged, "Another device has changed this.");

                Write(step, player, key, value, isPublic);
            }

            CheckSize(step, player);
        });
    }

    private static void Write(BackendStore step, string player, string key, string value, bool isPublic)
    {
        Accounts.Require(key.Length is > 0 and <= MaxKeyLength, "This is no key.");
        Accounts.Require(value.Length <= MaxValueLength, "This value is too long.");
        step.Execute("INSERT OR REPLACE INTO userData VALUES ($0, $1, $2, $3)", player, key, value, isPublic);
    }

    private static void CheckSize(BackendStore step, string player)
    {
        Accounts.Require(step.Number("SELECT COUNT(*) FROM userData WHERE player = $0", player) <= MaxKeys, "These are too many keys.");
        Accounts.Require(step.Number("SELECT SUM(LENGTH(CAST(value AS BLOB))) FROM userData WHERE player = $0", player) <= MaxTotalSize, "This is too much.");
    }
}
