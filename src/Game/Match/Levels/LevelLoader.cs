using System.Collections;
using Sixfold.Engine;
using Sixfold.Game.Combat;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Services;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Match;

/// <summary>
/// Runs in the scene between two others: closes what belonged to the last one and loads the next, as <see cref="ILevelLoaderService"/>
/// knows it. A new request replaces this scene, and with it everything that it waits for.
/// </summary>
public sealed class LevelLoader : DIBehaviour
{
    private const ViewCreationOptions Lasting = ViewCreationOptions.DisplayWithoutAnimation | ViewCreationOptions.NoShroud | ViewCreationOptions.DontRemoveOnSceneChange;

    private static readonly PerWorld<bool> finished = new();
    private static readonly PerWorld<bool> watched = new();

    [Inject] private readonly ILevelLoaderService _level_loader_service = null!;
    [Inject] private readonly GameSettings _game_settings = null!;
    [Inject] private readonly IDialogsService dialogsService = null!;
    [Inject] private readonly IAdvertisementService advertisement_service = null!;

    /// <summary>The last match reached its result.</summary>
    public static ref bool MatchWasFinished => ref finished.Value;

    /// <summary>After the last match the player watched an advertisement for more reward.</summary>
    public static ref bool DoubleRewardWatched => ref watched.Value;

    protected override void OnAppInitialized()
    {
        base.OnAppInitialized();
        foreach (var view in (ViewName[])[ViewName.GameScreen, ViewName.LobbyScreen, ViewName.TeamLobbyScreen])
            Dispatch(NotificationType.CloseView, CloseViewNotificationParams.Get(view, false));
        Dispatch(NotificationType.CloseAllWidgets);

        if (_level_loader_service.LevelForLoad != SceneIds.sceneLobby)
        {
            // Views that were open in the lobby would cover the fight. Only the search's dialog stays until the level is there.
            dialogsService.CloseAllBut(ViewName.SearchMatchDialog);
            StartRoutine(LoadMatch());
            return;
        }
        Dispatch(NotificationType.ShowView, ShowViewNotificationParams.Get(ViewName.LoadingScreen, Lasting));
        LoadLobby();
    }

    private IEnumerator LoadMatch()
    {
        // It waits for the disk, which a fight would feel.
        WriteableDBRecord.PrepareToWait();
        if (_game_settings.IsUseBufferedLibraries)
        {
            yield return GlobalItemContainer.PreloadContainer();
            yield return GlobalSkinContainer.PreloadContainer();
        }
        yield return Enter();
    }

    /// <summary>
    /// After a complete match, a player who has never paid first sees an advertisement, unless one was watched just before.
    /// </summary>
    private void LoadLobby()
    {
        var seesAd = MatchWasFinished && !DoubleRewardWatched && !UserDBManager.user.Current.wasPayment;
        MatchWasFinished = DoubleRewardWatched = false;
        if (!seesAd || !advertisement_service.ShowVideoAd(AdvertisementType.MatchFinished, null, (_, _) => StartRoutine(EnterLobby())))
            StartRoutine(EnterLobby());
    }

    private IEnumerator EnterLobby()
    {
        UserDBManager.Flush();
        while (advertisement_service.CurrentVideoAd is { IsDone: false } ad)
        {
            App.Log("Wait for ads finished {0}", ad);
            yield return null;
        }
        yield return Enter();
    }

    /// <summary>Loads the scene beside the running one, so that the picture doesn't freeze.</summary>
    private IEnumerator Enter()
    {
        var loading = World.LoadScene(_level_loader_service.LevelForLoad);
        loading.AllowActivation = false;
        while (loading.Progress < 0.9f)
            yield return null;
        loading.AllowActivation = true;
    }
}
