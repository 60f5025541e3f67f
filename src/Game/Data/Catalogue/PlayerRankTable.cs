namespace Sixfold.Game.Data;

/// <summary>The ranks by ascending number.</summary>
public sealed class PlayerRankTable(bool loadFromDisk, bool checkRecordsHash)
    : CatalogueTable<PlayerRankRecord>("PlayerRank", loadFromDisk, checkRecordsHash)
{
    /// <summary>
    /// The highest rank that older programs know. They can't book a match for a player whose profile names a higher one, and show a white square for
    /// that of others. So nothing that they read names one.
    /// </summary>
    public const int LastSharedRank = 10;

    /// <summary>The highest rank that a rating reaches; the first one for less.</summary>
    public PlayerRankRecord? GetRecordByRaiting(int raiting) =>
        this.LastOrDefault(rank => rank.raiting <= raiting) ?? this.FirstOrDefault();

    /// <summary>How much of the way from a rank to the next one a player has gone, from 0 to 1; 1 at the last rank.</summary>
    public float GetProgress(int rank, int rating) =>
        GetRecordById<PlayerRankRecord>(rank + 1) is { } next && GetRecordById<PlayerRankRecord>(rank) is { } own && next.raiting > own.raiting
            ? Math.Clamp((float)(rating - own.raiting) / (next.raiting - own.raiting), 0, 1)
            : 1;

    public int GetMaxRank() => this.Select(rank => rank.id).DefaultIfEmpty().Max();

    public int GetMaxRating() => this.Select(rank => rank.raiting).DefaultIfEmpty().Max();

    protected override int ItemIdOf(PlayerRankRecord record) => 0;

    protected override void OnLoadDataFromDiskComplete(bool reinit) =>
        records.Sort((left, right) => left.id.CompareTo(right.id));
}
