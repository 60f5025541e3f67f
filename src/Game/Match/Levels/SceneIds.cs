namespace Sixfold.Game.Match;

/// <summary>Places of the scenes in the game's scene list.</summary>
public static class SceneIds
{
    public const int scenePreloader = 0;
    public const int sceneLobby = 1;
    public const int sceneLevelLoader = 2;

    public enum TeamdeathMatchLevels
    {
        /// <summary>Any of the others.</summary>
        Random = -1,
        Farm = 4,
        Forest = 5,
        Subwaystation = 6,
        Bank = 7,
    }

    public enum BlueprintDeathmatchLevels
    {
        /// <summary>Any of the others.</summary>
        Random = -2,
        BlueprintA = 8,
        BlueprintB = 9,
        BlueprintD = 10,
    }

    /// <summary>Shares its place with a blueprint map: the room's mode tells which of the two is played.</summary>
    public enum ZombieGameLevels
    {
        Zombie = 8,
    }
}
