using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Match;
using Sixfold.Game.Ui;

namespace Sixfold.Desktop;

/// <summary>Takes a developer from the start command into a match, past the first fight and the lobby.</summary>
internal sealed class MatchShortcut(World world, string map)
{
    /// <summary>How long to wait for other players, so that a second program can join.</summary>
    private const float SecondsForOthers = 8;

    private const string QuickMatch = "Any";

    private float secondsInRoom;
    private bool isSearching;
    private bool isDone;

    public static bool Knows(string map) => map == QuickMatch || FindMap(map) is not null;

    private static (GameModes Mode, int Level)? FindMap(string name) =>
        name == "Tutorial" ? (GameModes.Tutorial, SceneIds.sceneBattleTutorial)
        : Enum.TryParse<SceneIds.TeamdeathMatchLevels>(name, out var level) && level > 0 ? (GameModes.Deathmatch, (int)level)
        : Enum.TryParse<SceneIds.BlueprintDeathmatchLevels>(name, out var blueprint) && blueprint > 0 ? (GameModes.Blueprint, (int)blueprint)
        : Enum.TryParse<SceneIds.ZombieGameLevels>(name, out var zombies) ? (GameModes.Zombie, (int)zombies)
        : null;

    /// <summary>Once a frame.</summary>
    public void Step()
    {
        if (isDone)
            return;
        if (!isSearching)
            Search();
        else if (Network.Client.CurrentRoom is not null && (secondsInRoom += world.Clock.Delta) > SecondsForOthers)
        {
            isDone = true;
            App.Instance.Get<INetService>()?.SetWaitingComplete();
        }
    }

    private void Search()
    {
        // Otherwise the boot would lead a new player into the first fight, and the lobby into its first walk.
        if (UserDBManager.WasInited)
            UserDBManager.user.Current.isBattleTutorialFinished = UserDBManager.user.Current.isMetaTutorialFinished = true;
        if (!SceneIds.IsInLobby || SceneIds.IsSignShown || App.Instance.Get<IDialogsService>()?.GetOpenedDialogByName(ViewName.LobbyScreen) is null)
            return;
        isSearching = true;
        if (FindMap(map) is not var (mode, level))
        {
            // The quick match has a countdown of its own.
            isDone = true;
            App.Instance.Dispatch(NotificationType.LobbyScreenStartSearchingMatch);
            return;
        }
        new SearchMatchData(mode, level).Show();
    }
}
