using System.Collections;
using Sixfold.Engine;
using Sixfold.Game.Data;
using Sixfold.Game.Lobby;
using Sixfold.Game.Match;
using Sixfold.Game.Services;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Core;

/// <summary>
/// Carries the game from the running services to the lobby, or to the first fight of a new player, behind the loading
/// screen. Its routines run on the app, so they outlive it. After a reload from inside it runs again.
/// </summary>
public sealed class GameLoader : DIBehaviour
{
    private const int LobbyScene = 1;
    private const int BattleTutorialScene = 3;
    private const int TutorialMode = 2;

    /// <summary>The game was started over from inside; never cleared.</summary>
    public static bool GameReloaded;

    public GameContainer? gameContainerPrefab;
    public ViewsContainer? viewsContainerPrefab;

    private readonly BootProgress currentProgress = new();
    private readonly FirstItems firstItems = new();

    [Inject] private readonly IDialogsService _dialogsService = null!;
    [Inject] private readonly IPlayFabService _playFabService = null!;
    [Inject] private readonly IAnalyticsService _analyticsService = null!;
    [Inject] private readonly GameSettings _gameSettings = null!;
    [Inject] private readonly ILocaleService localeService = null!;
    [Inject] private readonly IPlayerDataService playerDataService = null!;
    [Inject] private readonly INetService netService = null!;

    private GameContainer? _gameContainer;
    private LoadingLogo _loadingLogo = null!;
    private ViewsContainer _viewsContainer = null!;
    private BootLogin login = null!;
    private Routine? waitPlayfab;
    private Scene firstScene = null!;
    private SceneLoading loadNextSceneOperation = null!;

    public GameContainer? CurrentGameContainer => _gameContainer;

    public void Load() => App.Instance.StartRoutine(LoadCo());

    private IEnumerator LoadCo()
    {
        _gameSettings.IsCharmPhysicsEnabled = false;
        yield return RemoveFormerViews();
        if (!GameReloaded && _gameSettings.useForceRandomDeviceId)
            yield return BecomeRandomPlayer();
        yield return null;

        _loadingLogo = World.Find("LoadingLogo")!.Get<LoadingLogo>()!;
        _loadingLogo.Init();
        BeginStage(10, 0, 0.1f);
        Report(0.5f);
        yield return null;
        yield return null;

        World.Keep(Owner);
        _gameContainer = gameContainerPrefab!.Copy();
        World.Keep(_gameContainer.Owner);
        App.Instance.StartRoutine(PlayerStartedItems.PreloadInstance());
        App.Instance.StartRoutine(GameUIData.PreloadInstance());
        App.Instance.StartRoutine(GameSoundsData.PreloadInstance());
        App.Instance.StartRoutine(GameQualityData.PreloadInstance());
        firstScene = World.ActiveScene;

        login = new BootLogin(_playFabService, playerDataService, localeService, _loadingLogo.LoadingBar);
        UserDBManager.checkingUserProfileOnServer = true;
        App.Instance.StartRoutine(login.LoginPlayFab());
        CreateViewsRoot();
        Report(1);
        App.Instance.StartRoutine(StartLoadDBManager());
    }

    /// <summary>
    /// After a reload: the old views, camera and database are gone before new ones come. Destroying the container writes and
    /// closes the database.
    /// </summary>
    private IEnumerator RemoveFormerViews()
    {
        if (World.Find<GameContainer>(evenInactive: true) is not { } former)
            yield break;
        former.Owner.Destroy();
        yield return null;
    }

    /// <summary>For trying out how a new player starts.</summary>
    private IEnumerator BecomeRandomPlayer()
    {
        Log.Error("-----------------Load game with random user id------------------0");
        UserDBManager.DeleteUserDB();
        GameSettings.ClearAllPlayerPrefs();
        _gameSettings.GenerateRandomDeviceId();
        App.DeviceId = _gameSettings.forceRandomDeviceId;
        yield return null;
        yield return null;
    }

    private void CreateViewsRoot()
    {
        _viewsContainer = viewsContainerPrefab!.Copy(_gameContainer!.Transform);
        _viewsContainer.Owner.Name = "ViewsContainer";
        _viewsContainer.canvas!.Camera = _gameContainer.uiCamera;
        _viewsContainer.GiveLayersTo(_dialogsService);
    }

    private IEnumerator StartLoadDBManager()
    {
        BeginStage(20, 0.2f, 0.4f);
        App.Instance.StartRoutine(GameReloaded && DBManager.WasInited ? UserDBManager.Init(App.Instance, false) : DBManager.Init(App.Instance, false));
        while (!DBManager.WasInited || !UserDBManager.WasInited)
        {
            if (DBManager.HasFailed || UserDBManager.HasFailed)
            {
                ShowFailure();
                yield break;
            }
            Report((DBManager.loadingProgress + UserDBManager.LoadingProgress) / 2);
            yield return null;
        }
        waitPlayfab = App.Instance.StartRoutine(WaitPlayfab());
        App.Instance.StartRoutine(LoadGameSettings());
    }

    private IEnumerator WaitPlayfab()
    {
        BeginStage(40, 0.4f, 0.5f);
        for (var progress = 0f; ; progress += Time.Delta / 10)
        {
            Report(progress);
            yield return null;
        }
    }

    private IEnumerator LoadGameSettings()
    {
        while (UserDBManager.checkingUserProfileOnServer)
            yield return null;
        waitPlayfab?.Stop();
        Report(1);
        var bar = _loadingLogo.LoadingBar;
        bar.ShowOffer();
        if (login.IsFirstLoad)
            yield return GiveFirstItems();
        yield return bar.WaitForProgress();
        UserDBManager.userItemsDurabilitiesTable.CheckChangeMaxDurabilityInDB();

        BeginStage(60, 0.6f, 0.7f);
        Report(1);
        Dispatch(NotificationType.SetUISoundsEnabled, new NotificationParams(_gameSettings.IsSoundEnabled));
        Dispatch(NotificationType.SetUIMusicsEnabled, new NotificationParams(_gameSettings.IsMusicEnabled));

        BeginStage(70, 0.7f, 0.8f);
        Report(1);
        yield return App.Instance.StartRoutine(_gameSettings.ApplyAll(App.Instance));
        Dispatch(NotificationType.OnRealtimeLigthingChanged, new NotificationParams(_gameSettings.IsRealtimeLightingEnabled));
        Dispatch(NotificationType.OnShaderQualityChanged, new NotificationParams((int)_gameSettings.ShaderDetail));
        Dispatch(NotificationType.OnTextureQualityChanged, new NotificationParams((int)_gameSettings.TextureDetail));
        Dispatch(NotificationType.OnModelQualityChanged, new NotificationParams((int)_gameSettings.ModelDetail));
        Dispatch(NotificationType.OnEffectQualityChanged, new NotificationParams((int)_gameSettings.EffectDetail));

        var code = localeService.GetLanguageCode(_gameSettings.Language);
        var language = code is not null && _gameSettings.IsLanguageAvailable(code) ? _gameSettings.Language : "English";
        _gameSettings.Language = localeService.SetLanguage(language, null).Language;
        App.Instance.StartRoutine(StartUpCo());
    }

    private IEnumerator GiveFirstItems()
    {
        BeginStage(50, 0.5f, 0.6f);
        App.Instance.StartRoutine(firstItems.LoadDefaultItemsToUser());
        for (var progress = 0f; !firstItems.IsLoaded; progress += Time.Delta / 20)
        {
            Report(progress);
            yield return null;
        }
    }

    private IEnumerator StartUpCo()
    {
        var bar = _loadingLogo.LoadingBar;
        yield return bar.WaitForProgress();
        yield return WaitForData(80, 0.8f, static () => GameSoundsData.loadingProgress);
        yield return WaitForData(81, 0.81f, static () => GameQualityData.loadingProgress);
        yield return WaitForData(82, 0.82f, static () => GameUIData.loadingProgress);
        BeginStage(83, 0.83f, 0.84f);
        Report(0);
        BeginStage(84, 0.84f, 0.85f);
        Report(0);

        yield return LoadNextScene(UserDBManager.user.Current.isBattleTutorialFinished);
        if (loadNextSceneOperation.Scene is null)
        {
            // Its file is broken; the player must not be left before an empty screen.
            ShowFailure();
            yield break;
        }

        BeginStage(100, 1, 1);
        Report(1);
        yield return bar.WaitForProgress();
        _viewsContainer.Get<CanvasGroup>()!.Alpha = 1;
        yield return _loadingLogo.canvasGroup!.TweenAlpha(0, 0.33f);
        _loadingLogo.Owner.Destroy();
        Owner.Destroy();
        World.UnloadScene(firstScene);
    }

    private IEnumerator WaitForData(int step, float from, Func<float> progress)
    {
        BeginStage(step, from, from + 0.01f);
        while (progress() < 1)
        {
            Report(progress());
            yield return null;
        }
        Report(1);
    }

    private IEnumerator LoadNextScene(bool isTutorialFinished)
    {
        BeginStage(90, 0.9f, 1);
        LobbyTipsWidget.showTips = isTutorialFinished;
        loadNextSceneOperation = World.AddScene(isTutorialFinished ? LobbyScene : BattleTutorialScene);
        loadNextSceneOperation.AllowActivation = isTutorialFinished;
        if (!isTutorialFinished)
            netService.ConnectAndJoinRandomRoom(TutorialMode, OnTutorialRoom);
        for (var progress = 0f; !loadNextSceneOperation.IsDone; progress += Time.Delta / 10)
        {
            Report(progress);
            yield return null;
        }
    }

    private void OnTutorialRoom(int level)
    {
        Network.Client.IsMessageQueueRunning = false;
        App.Instance.StartRoutine(EnterTutorial());
    }

    private IEnumerator EnterTutorial()
    {
        yield return Wait.Seconds(3);
        loadNextSceneOperation.AllowActivation = true;
    }

    private void BeginStage(int step, float from, float to)
    {
        currentProgress.SetProgressRange(from, to);
        _analyticsService.GameLoader(step);
    }

    private void Report(float progress) => _loadingLogo.LoadingBar.SetLoadingProgress(currentProgress.GetCurrentProgress(progress));

    private void ShowFailure() => _loadingLogo.LoadingBar.ShowAlert(
        localeService.GetString("ids_boot_error_title"), localeService.GetString("ids_boot_error_text"), localeService.GetString("ids_alert_ok"), World.Quit);
}
