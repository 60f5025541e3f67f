/*
 * Keeps the rows of three leaderboards and works out how far each player moved since the list was
 * last applied. ApplyRatings takes a whole list: it drops the players who are no longer in it,
 * then passes each entry to Apply, which ApplyRating also uses for a single one. RecordsOf picks
 * the dictionary for a board, keyed by player id, and that dictionary must stay in step with the
 * table's own rows. A player on two boards has a row for each.
 */
using System.Collections;
using Sixfold.Online.Backend;

namespace Sixfold.Game.Data;

/// <summary>
/// The leaderboards as they were last shown, so that the next time shows who moved. Stays on this device and begins
/// empty at every start.
/// </summary>
public sealed class UserPlayersRaitingTable : WriteableDBTable, IEnumerable<UserPlayersRaitingRecord>
{
    public const int MaxUserCount = 50;

    private readonly Dictionary<string, UserPlayersRaitingRecord> all_players_raiting_records = [];
    private readonly Dictionary<string, UserPlayersRaitingRecord> friends_players_raiting_records = [];
    private readonly Dictionary<string, UserPlayersRaitingRecord> league_players_raiting_records = [];

    public UserPlayersRaitingTable(bool checkRecordsHash)
        : base(UserDBManager.database, "UserPlayersRaiting", typeof(UserPlayersRaitingRecord), true, true, checkRecordsHash)
    {
        notStoreOnServer = true;
        // Stored rows of an earlier run must go, since the three dictionaries begin empty and
        // would not know them.
        if (Count > 0)
            DeleteAll();
    }

    public UserPlayersRaitingRecord? this[int index] => GetObjectByIndex<UserPlayersRaitingRecord>(index);

    public void ApplyRatings(IEnumerable<LeaderboardRow> entries, LeaderboardType type)
    {
        if (RecordsOf(type) is not { } board)
            return;

        // The entries are walked twice, so they are read into a list once.
        var listed = entries.ToList();
        // ToList finishes the query first, because the loop takes rows out of the board that it
        // reads.
        foreach (var gone in board.Values.ExceptBy(listed.Select(entry => entry.PlayerId), record => record.playerId).ToList())
        {
            board.Remove(gone.playerId);
            gone.Delete();
        }

        foreach (var entry in listed)
            Apply(board, entry, type);
    }

    /// <summary>Enters a single player, without comparing the others of the list.</summary>
    public void ApplyRating(LeaderboardRow entry, LeaderboardType type)
    {
        if (RecordsOf(type) is { } board)
            Apply(board, entry, type);
    }

    /// <summary>Null for a player who isn't in the list.</summary>
    public UserPlayersRaitingRecord? Find(string? playerId, LeaderboardType type) =>
        playerId is null ? null : RecordsOf(type)?.GetValueOrDefault(playerId);

    /// <summary>The highest position number first.</summary>
    public List<UserPlayersRaitingRecord> GetAllRecords(LeaderboardType type) =>
        RecordsOf(type)?.Values.OrderByDescending(record => record.position).ToList() ?? [];

    public new IEnumerator<UserPlayersRaitingRecord> GetEnumerator() => GetRecords<UserPlayersRaitingRecord>().GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    private void Apply(Dictionary<string, UserPlayersRaitingRecord> board, LeaderboardRow entry, LeaderboardType type)
    {
        var isKnown = board.TryGetValue(entry.PlayerId, out var record);
        if (record == null)
        {
            board[entry.PlayerId] = record = MakeNewObject<UserPlayersRaitingRecord>();
            record.playerId = entry.PlayerId;
            // A new player starts at the entry's own position, so the comparison below sees no
            // move and deltaPosition stays 0.
            record.position = entry.Position;
        }

        // Going from position 7 to 4 gives 7 - 4 = 3 places won, and from 4 to 6 gives -2. An
        // unchanged position keeps the delta of the last move.
        if (record.position != entry.Position)
        {
            record.deltaPosition = record.position - entry.Position;
            record.position = entry.Position;
        }

        record.playerName = entry.DisplayName ?? "";
        record.recordType = (int)type;
        record.statValue = entry.Value;
        if (isKnown)
            record.Save();
    }

    /// <summary>
    /// A type without a board gives null, which makes the apply methods do nothing and the lookups
    /// come back empty.
    /// </summary>
    private Dictionary<string, UserPlayersRaitingRecord>? RecordsOf(LeaderboardType type) => type switch
    {
        LeaderboardType.Global => all_players_raiting_records,
        LeaderboardType.Friends => friends_players_raiting_records,
        LeaderboardType.League => league_players_raiting_records,
        _ => null,
    };
}
