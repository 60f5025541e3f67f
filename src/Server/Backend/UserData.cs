using Sixfold.Online.Backend;

namespace Sixfold.Server.Backend;

/// <summary>Texts that the game keeps for each player, under keys of its own.</summary>
internal sealed class UserData(BackendStore store)
{
    private const int MaxKeys = 100;
    private const int MaxKeyLength = 100;
    public const int MaxValueLength = 1_000_000;

    /// <summary>Bytes of all values of one player. A profile, its last good copy and a damaged one are a small part of it.</summary>
    private const int MaxTotalSize = 4 * 1024 * 1024;

    public Dictionary<string, UserDataValue> Read(string player, string viewer, IReadOnlyList<string> keys)
    {
        Accounts.Require(keys.Count <= MaxKeys, "These are too many keys.");
        return store.Do(step =>
        {
            var values = new Dictionary<string, UserDataValue>();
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

    public void Write(string player, string key, string value, bool isPublic)
    {
        Accounts.Require(key.Length is > 0 and <= MaxKeyLength, "This is no key.");
        Accounts.Require(value.Length <= MaxValueLength, "This value is too long.");
        store.Do(step =>
        {
            step.Execute("INSERT OR REPLACE INTO userData VALUES ($0, $1, $2, $3)", player, key, value, isPublic);
            Accounts.Require(step.Number("SELECT COUNT(*) FROM userData WHERE player = $0", player) <= MaxKeys, "These are too many keys.");
            Accounts.Require(step.Number("SELECT SUM(LENGTH(CAST(value AS BLOB))) FROM userData WHERE player = $0", player) <= MaxTotalSize, "This is too much.");
        });
    }
}
