namespace Sixfold.Game.Match;

/// <summary>
/// The properties of rooms and players as they travel. Other players' programs and the server's search for rooms know them by these codes; the
/// game reads and writes them through <see cref="MatchRoom"/>.
/// </summary>
public static class RoomCodes
{
    public const string Level = "C0";
    public const string Mode = "C1";
    public const string IsClosed = "C2";
    public const string Token = "C3";
    public const string Rank = "C4";
    public const string Reserved = "C5";
    public const string StartTime = "C6";
    public const string State = "C7";

    /// <summary>Of both teams.</summary>
    public const string Points = "TP";

    /// <summary>A player's team. In the room's own properties the player's actor number follows the code.</summary>
    public const string Team = "TM";

    /// <summary>A player's form; in the room's own properties the average of the people in it.</summary>
    public const string Form = "PF";

    /// <summary>A player's backend id. The server writes it over whatever the player's program tells.</summary>
    public const string PlayFabId = "PLFB";

    public const string Name = "NN";
    public const string Avatar = "AVA";
    public const string PlayerRank = "RN";

    /// <summary>The same, also above the <see cref="Data.PlayerRankTable.LastSharedRank"/>. Older programs don't tell it.</summary>
    public const string WholeRank = "RW";

    public const string LeagueScores = "LS";
    public const string IsVip = "VIP";

    /// <summary>Backend id of the friend whom a player follows.</summary>
    public const string Friend = "FLW";

    /// <summary>Weapon upgrades by slot.</summary>
    public const string Weapons = "WU";

    public const string Grenades = "WGU";

    /// <summary>By weapon upgrade.</summary>
    public const string Charms = "CHRMS";

    /// <summary>Looks by weapon.</summary>
    public const string WeaponSkins = "WS";
}
