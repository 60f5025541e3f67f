namespace Sixfold.Online.Rooms;

public enum JoinError
{
    NoMatch,
    NoSuchRoom,
    Full,
    Closed,
    NameTaken,
    BadRequest,
}
