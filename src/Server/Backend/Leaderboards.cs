using Sixfold.Online.Backend;

namespace Sixfold.Server.Backend;

/// <summary>
/// One number for each player and statistic, ranked from the highest down. Among equals the player who reached it first comes first.
/// </summary>
internal sealed class Leaderboards(BackendStore store)
{
    private const int MaxRows = 100;
    private const int MaxStatistics = 100;

    /// <summary>Narrows a ranking to the player $1 and that player's friends.</summary>
    private const string FriendsOnly = " AND (player = $1 OR player IN (SELECT friend FROM friends WHERE friends.player = $1))";

    public void Write(string player, string statistic, int value)
    {
        Accounts.Require(statistic.Length is > 0 and <= 100, "This is no statistic.");
        store.Do(step =>
        {
            // Sending the same value again keeps the time at which it was reached, and with it the place.
            step.Execute("""
                INSERT INTO statistics VALUES ($0, $1, $2, $3)
                ON CONFLICT DO UPDATE SET value = $2, reached = $3 WHERE value <> $2
                """, statistic, player, value, DateTime.UtcNow.Ticks);
            Accounts.Require(step.Number("SELECT COUNT(*) FROM statistics WHERE player = $0", player) <= MaxStatistics, "These are too many statistics.");
        });
    }

    public List<LeaderboardRow> Read(string player, string statistic, int start, int count, bool friendsOnly) =>
        store.Do(step => Read(step, player, statistic, Math.Max(0, start), Math.Clamp(count, 0, MaxRows), friendsOnly));

    public List<LeaderboardRow> ReadAround(string player, string statistic, int count, bool friendsOnly) => store.Do(step =>
    {
        count = Math.Clamp(count, 1, MaxRows);
        var among = friendsOnly ? FriendsOnly : "";
        var total = step.Number($"SELECT COUNT(*) FROM statistics WHERE name = $0{among}", statistic, player);
        var own = step.Query("SELECT value, reached FROM statistics WHERE name = $0 AND player = $1", row => (Value: row.GetInt32(0), Reached: row.GetInt64(1)), statistic, player);
        if (own.Count > 0)
        {
            var better = step.Number($"SELECT COUNT(*) FROM statistics WHERE name = $0{among} AND (value > $2 OR (value = $2 AND reached < $3))",
                statistic, player, own[0].Value, own[0].Reached);
            return Read(step, player, statistic, Math.Clamp(better - count / 2, 0, Math.Max(0, total - count)), count, friendsOnly);
        }

        var rows = Read(step, player, statistic, Math.Max(0, total + 1 - count), count - 1, friendsOnly);
        var (name, avatar) = step.Query("SELECT name, avatar FROM players WHERE id = $0", row => (row.GetText(0), row.GetText(1)), player)[0];
        rows.Add(new LeaderboardRow(total, 0, player, name, avatar));
        return rows;
    });

    private static List<LeaderboardRow> Read(BackendStore step, string player, string statistic, int start, int count, bool friendsOnly)
    {
        var position = start;
        return step.Query($"""
            SELECT value, player, players.name, avatar FROM statistics JOIN players ON players.id = player
            WHERE statistics.name = $0{(friendsOnly ? FriendsOnly : "")} ORDER BY value DESC, reached LIMIT $2 OFFSET $3
            """, row => new LeaderboardRow(position++, row.GetInt32(0), row.GetString(1), row.GetText(2), row.GetText(3)), statistic, player, count, start);
    }
}
