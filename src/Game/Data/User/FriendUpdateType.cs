namespace Sixfold.Game.Data;

/// <summary>What happened to a friend record.</summary>
public enum FriendUpdateType
{
    None = 0,
    Add = 1,
    Remove = 2,
    Update = 3,
}
