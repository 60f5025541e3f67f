namespace Sixfold.Game.Lobby;

/// <summary>What the lobby's next tip is about. Those without advertisements are for players who have paid.</summary>
public enum TipType
{
    FirstLaunch = 0,
    Win = 1,
    Loss = 2,
    WinNoADS = 3,
    LossNoADS = 4,
    OpenChest = 5,
    Draw = 6,
}
