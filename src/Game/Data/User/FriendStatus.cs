namespace Sixfold.Game.Data;

/// <summary>How far a friendship has come; one record holds the flags of both sides.</summary>
[Flags]
public enum FriendStatus
{
    None = 0,

    /// <summary>The player asked; the other side has not answered.</summary>
    WaitFriendConfirmation = 1,

    /// <summary>The other side asked; the player has not answered.</summary>
    WaitPlayerConfirmation = 2,
    FriendConfirmed = 4,
    PlayerConfirmed = 8,
    FriendRejected = 16,
    PlayerRejected = 32,
    Confirmed = FriendConfirmed | PlayerConfirmed,
}

public static class FriendStatusExtensions
{
    /// <summary>The player wants this friendship: he has asked for it or agreed to it.</summary>
    public static bool IsWantedHere(this FriendStatus status) => (status & (FriendStatus.WaitFriendConfirmation | FriendStatus.PlayerConfirmed)) != 0;
}
