namespace Sixfold.Game.Ui;

/// <summary>What can be played as music.</summary>
public enum UIMusicType
{
    LobbyDefaultMusic = 0,
    LobbyMissionsMusic = 1,
    WinMusic = 2,
    LoseMusic = 3,
    TeamdeathMatchLevel = 4,
    ZombieGameLevel = 5,
    BlueprintLevelMusic = 6,
    BattleTutorialMusic = 7,
}
