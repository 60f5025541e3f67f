using Sixfold.Engine;

namespace Sixfold.Game.Data;

/// <summary>One icon for each rank.</summary>
public sealed class RankIcons : DataAsset
{
    public List<RankIconStruct> ranks = [];

    public static RankIcons Instance => DataSet.Load<RankIcons>("Settings/DataSets/RankIconsData");

    /// <summary>Null for a rank that isn't there.</summary>
    public Sprite? GetSpriteByRank(int rank) =>
        rank < 1 || rank > ranks.Count ? null : ranks.Find(entry => entry.rank == rank).icon;
}
