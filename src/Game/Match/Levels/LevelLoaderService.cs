using System.Collections;
using Sixfold.Engine;
using Sixfold.Game.Combat;
using Sixfold.Game.Core;
using Sixfold.Game.Data;

namespace Sixfold.Game.Match;

/// <inheritdoc cref="ILevelLoaderService"/>
[InjectionAlias(typeof(ILevelLoaderService))]
public sealed class LevelLoaderService : Service, ILevelLoaderService
{
    private Routine? leaving;

    public int LevelForLoad { get; private set; } = SceneIds.sceneLobby;

    public void LoadLevel(int level, bool forceLoad)
    {
        if (!forceLoad && level == LevelForLoad)
            return;
        LobbyCharacterModelView.HideCharacter();
        Network.Client.IsMessageQueueRunning = false;
        LevelForLoad = level;
        leaving?.Stop();
        leaving = StartRoutine(LeaveScene());
    }

    /// <summary>Enters the loading scene, where <see cref="LevelLoader"/> takes over.</summary>
    private IEnumerator LeaveScene()
    {
        UserDBManager.Flush();
        yield return World.LoadScene(SceneIds.sceneLevelLoader);
        World.Content.UnloadUnused();
    }
}
