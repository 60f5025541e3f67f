namespace Sixfold.Game.Lobby;

/// <summary>The sections of the main menu. The number also chooses the sound: that of <see cref="Ui.UISoundType.LobbyMainMode"/> and so many on.</summary>
public enum MainMenuTab
{
    Lobby = 0,
    Arsenal = 1,
    Dog = 2,
    Skills = 3,
    Shop = 4,
    Missions = 5,
    Settings = 6,
    Storage = 7,
}
