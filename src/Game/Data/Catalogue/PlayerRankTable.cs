namespace Sixfold.Game.Data;

/// <summary>The ranks by ascending number.</summary>
public sealed class PlayerRankTable(bool loadFromDisk, bool checkRecordsHash)
    : CatalogueTable<PlayerRankRecord>("PlayerRank", loadFromDisk, checkRecordsHash)
{
    /// <summary>The highest rank that a rating reaches; the first one for less.</summary>
    public PlayerRankRecord? GetRecordByRaiting(int raiting) =>
        this.LastOrDefault(rank => rank.raiting <= raiting) ?? this.FirstOrDefault();

    public int GetMaxRank() => this.Select(rank => rank.id).DefaultIfEmpty().Max();

    public int GetMaxRating() => this.Select(rank => rank.raiting).DefaultIfEmpty().Max();

    protected override int ItemIdOf(PlayerRankRecord record) => 0;

    protected override void OnLoadDataFromDiskComplete(bool reinit) =>
        records.Sort((left, right) => left.id.CompareTo(right.id));
}
