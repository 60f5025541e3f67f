using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Match;

/// <summary>
/// Chooses the rules that a level is played by. The level holds the objects of all its modes, inactive; the one that the room
/// asks for is switched on in the first frame, and with it the match begins.
/// </summary>
public sealed class GameModeManager : DIBehaviour, IMatchView
{
    [Authored] private BaseGameMode? deathmatch = null;
    [Authored] private BaseGameMode? tutorial = null;

    /// <summary>
    /// The map for zombie matches, if the level has one of its own; it replaces <see cref="map"/>. Holds a mode for each of its zombie levels.
    /// </summary>
    [Authored] private SceneObject? zombieMap = null;

    [Authored] private SceneObject? map = null;

    private static readonly PerWorld<GameModeManager?> instance = new();

    [Inject] private readonly GrindSettings grindSettings = null!;

    private BaseGameMode? _currentGameMode;

    public static GameModeManager? Instance => instance.Value;

    /// <summary>The running match; null outside a level.</summary>
    public static BaseGameMode? CurrentGameMode => Instance.Exists() ? Instance._currentGameMode : null;

    bool IMatchView.IsOver => CurrentGameMode is { CurrentGameState: GameState.Finish };

    protected override void OnCreate()
    {
        base.OnCreate();
        if (Instance.Exists())
            Owner.Destroy();
        else
            instance.Value = this;
    }

    protected override void OnFirstFrame()
    {
        if (Network.Client.CurrentRoom is not { } room)
            return;
        _currentGameMode = room.Mode switch
        {
            GameModes.Zombie => ChooseZombies(room.Level ?? 0),
            GameModes.Tutorial => tutorial,
            _ => deathmatch,
        };
        if (_currentGameMode is null)
        {
            Log.Error($"{World.ActiveScene.Name} can't be played by the rules of its room.");
            return;
        }
        Log.Info($"<color=green>currentGameMode</color>: {_currentGameMode}");
        _currentGameMode.Owner.SetActive(true);
    }

    /// <summary>The mode of this zombie level. After the map's last one, that is played again and again.</summary>
    private ZombieGameMode? ChooseZombies(int level)
    {
        if (zombieMap?.GetAllInChildren<ZombieGameMode>(evenInactive: true) is not { Count: > 0 } levels)
            return null;
        map?.SetActive(false);
        zombieMap.SetActive(true);
        return levels[Math.Min(grindSettings.GetPlayedMapCount(level), levels.Count - 1)];
    }
}
