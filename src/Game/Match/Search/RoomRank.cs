namespace Sixfold.Game.Match;

/// <summary>The rank of the players that a room's bots are a fair match for. Each value is the lowest player rank of its band.</summary>
public enum RoomRank
{
    Newbie = 1,
    Pro = 3,
    Veteran = 8,
}
