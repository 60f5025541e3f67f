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

    /// <summary>Of a player; in the room's own properties with his actor number behind it.</summary>
    public const string Team = "TM";

    /// <summary>Of a player, and of the people in a room together.</summary>
    public const string Form = "PF";
}
