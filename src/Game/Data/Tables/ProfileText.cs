using System.Globalization;

namespace Sixfold.Game.Data;

/// <summary>What settings read from the player's record, by the field's stored name.</summary>
internal static class ProfileText
{
    private const int PlayerId = 1;

    public static int Rank => int.TryParse(Read("playerRank"), NumberStyles.Integer, CultureInfo.InvariantCulture, out var rank) ? rank : 0;

    /// <summary>Empty while no profile is loaded.</summary>
    public static string Read(string field)
    {
        var player = UserDBManager.initedTables.Find(table => table.TableName == "User");
        return player?.GetText(PlayerId, field) ?? "";
    }
}
