namespace Sixfold.Game.Match;

/// <summary>Whom a room's bots are a match for. Each value is the lowest player rank of its band.</summary>
public enum RoomRank
{
    Newbie = 1,
    Pro = 3,
    Veteran = 8,
}
