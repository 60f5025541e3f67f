/*
 * Looks up the badge for a match event; the first match in the list wins.
 */
using Sixfold.Engine;

namespace Sixfold.Game.Data;

public sealed class BadgesData : DataAsset
{
    public List<BadgeData> badges = [];

    public static BadgesData Instance => DataSet.Load<BadgesData>("Settings/DataSets/BadgesData");

    /// <summary>
    /// Null for an event without a badge.
    /// </summary>
    public BadgeData? GetBadgeByEventType(PlayerPlayingEvent type) => badges.Find(badge => badge.type == type);
}
