using Sixfold.Engine;

namespace Sixfold.Game.Core;

/// <summary>The scenes of the game: their places in <c>Scenes/Order.txt</c>, and what each means.</summary>
public static class SceneIds
{
    public const int scenePreloader = 0;
    public const int sceneLobby = 1;
    public const int sceneLevelLoader = 2;
    public const int sceneBattleTutorial = 3;

    public const string Preloader = "Preloader";
    public const string Lobby = "Lobby";
    public const string LevelLoader = "LevelLoader";
    public const string BattleTutorial = "Level Tutorial";

    /// <summary>The maps themselves, which searches, parties and lists go through.</summary>
    public static IReadOnlyList<TeamdeathMatchLevels> DeathmatchMaps { get; } = [.. Enum.GetValues<TeamdeathMatchLevels>().Where(static map => map > 0)];

    /// <inheritdoc cref="DeathmatchMaps"/>
    public static IReadOnlyList<BlueprintDeathmatchLevels> BlueprintMaps { get; } = [.. Enum.GetValues<BlueprintDeathmatchLevels>().Where(static map => map > 0)];

    /// <summary>The scenes in which players meet.</summary>
    public static IReadOnlyList<string> MapNames { get; } =
        [.. DeathmatchMaps.Select(static map => map.ToString()), .. BlueprintMaps.Select(static map => map.ToString())];

    public static bool IsInLobby => World.Current.ActiveScene.Name == Lobby;

    /// <summary>The program's sign still covers the screen at its start.</summary>
    public static bool IsSignShown => World.Current.Find("LoadingLogo") is not null;

    /// <summary>The player is in the menus, or on the way between them and a match.</summary>
    public static bool IsInMenus => World.Current.ActiveScene.Name is Lobby or LevelLoader;

    /// <summary>Progress made in this scene is written and uploaded at its end only: it is a match, or the way into one.</summary>
    public static bool KeepsProgressToItsEnd(string scene) => scene is not (Preloader or Lobby or BattleTutorial);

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
