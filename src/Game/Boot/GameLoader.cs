using System.Collections;
using System.Diagnostics;
using System.Globalization;
using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Lobby;
using Sixfold.Game.Match;
using Sixfold.Game.Players;
using Sixfold.Game.Services;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Boot;

/// <summary>
/// Carries the game from the running services to the lobby, or to the first fight of a new player, behind the loading
/// screen. Its routines run on the app, so they outlive it. After a reload from inside it runs again.
/// </summary>
public sealed class GameLoader : DIBehaviour
{
    private const double SecondsForRoom = 30;

    public GameContainer? gameContainerPrefab;
    public ViewsContainer? viewsContainerPrefab;

    private readonly CurrentProgress currentProgress = new();
    private readonly FirstItems firstItems = new();
    private readonly List<Routine> stages = [];

    [Inject] private readonly IDialogsService _dialogsService = null!;
    [Inject] private readonly IPlayFabService _playFabService = null!;
    [Inject] private readonly IAnalyticsService _analyticsService = null!;
    [Inject] private readonly GameSettings _gameSettings = null!;
    [Inject] private readonly ILocaleService localeService = null!;
    [Inject] private readonly IPlayerDataService playerDataService = null!;
    [Inject] private readonly INetService netService = null!;

    private GameContainer? _gameContainer;
    private LoadingLogo? _loadingLogo;
    private ViewsContainer _viewsContainer = null!;
    private BootLogin login = null!;
    private Routine? waitPlayfab;
    private Scene firstScene = null!;
    private SceneLoading loadNextSceneOperation = null!;
    private bool hasTutorialRoom;

    public GameContainer? CurrentGameContainer => _gameContainer;

    private LoadingBar Bar => _loadingLogo!.LoadingBar;

    public void Load() => Run(LoadCo());

    protected override void OnFrame()
    {
        if (stages.Exists(static stage => stage.HasFailed))
            Fail();
    }

    /// <summary>Starts a part of the boot. If it fails, the player is told, because the boot can't go on without it.</summary>
    private Routine Run(IEnumerator steps)
    {
        var stage = App.Instance.StartRoutine(steps);
        stages.Add(stage);
        return stage;
    }

    /// <summary>Ends the boot with a message that leads out of the game.</summary>
    private void Fail()
    {
        foreach (var stage in stages)
            stage.Stop();
        stages.Clear();
        if (_loadingLogo is { HasBar: true })
        {
            Bar.ShowAlert(
                localeService.GetString("ids_boot_error_title"), localeService.GetString("ids_boot_error_text"), localeService.GetString("ids_leave_game"), QuitBroken);
            return;
        }
        Log.Error("The game can't start, and there is no screen to tell it on.");
        QuitBroken();
    }

    private void QuitBroken() => World.Quit(exitCode: 1);

    private IEnumerator LoadCo()
    {
        yield return LeaveFormerGame();
        if (!App.IsReloaded && _gameSettings.useForceRandomDeviceId)
            yield return BecomeRandomPlayer();
        yield return null;

        // Read while the catalogue loads and the player logs in: nearly everybody goes there.
        ReadAhead(SceneIds.sceneLobby);
        _loadingLogo = World.Find("LoadingLogo")!.Get<LoadingLogo>()!;
        _loadingLogo.Init();
        BeginStage(10, 0, 0.1f);
        Report(0.5f);
        if (App.Device is null)
            throw new InvalidOperationException("The device has no id, so nothing could be kept for the player.");
        yield return null;
        yield return null;

        World.Keep(Owner);
        _gameContainer = gameContainerPrefab!.Copy();
        World.Keep(_gameContainer.Owner);
        Run(PlayerStartedItems.PreloadInstance());
        Run(GameUIData.PreloadInstance());
        Run(GameSoundsData.PreloadInstance());
        Run(GameQualityData.PreloadInstance());
        firstScene = World.ActiveScene;

        login = new BootLogin(_playFabService, playerDataService, localeService, Bar);
        ProfileState.Current.StartOver();
        Run(login.LoginPlayFab());
        CreateViewsRoot();
        Report(1);
        Run(StartLoadDBManager());
    }

    /// <summary>
    /// After a reload: the old views, camera, database and room are gone before new ones come. Destroying the container writes
    /// and closes the database.
    /// </summary>
    private IEnumerator LeaveFormerGame()
    {
        if (World.Find<GameContainer>(evenInactive: true) is not { } former)
            yield break;
        former.Owner.Destroy();
        netService.CancelSearching();
        yield return null;
        World.Content.UnloadUnused();
    }

    /// <summary>For developers: starts as a new player.</summary>
    private IEnumerator BecomeRandomPlayer()
    {
        Log.Error("-----------------Load game with random user id------------------0");
        UserDBManager.DeleteUserDB();
        GameSettings.ClearAllPlayerPrefs();
        _gameSettings.GenerateRandomDeviceId();
        App.Device = DeviceIdentity.Make(_gameSettings.forceRandomDeviceId);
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
        var opening = Run(App.IsReloaded && DBManager.WasInited ? UserDBManager.Init(App.Instance, false) : DBManager.Init(App.Instance, false));
        while (!DBManager.WasInited || !UserDBManager.WasInited)
        {
            if (!opening.IsRunning)
            {
                Fail();
                yield break;
            }
            Report((DBManager.loadingProgress + UserDBManager.LoadingProgress) / 2);
            yield return null;
        }
        waitPlayfab = Run(WaitPlayfab());
        Run(LoadGameSettings());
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
        Bar.ShowOffer();
        if (login.IsFirstLoad)
            yield return GiveFirstItems();
        while (PlayerStartedItems.loadingProgress < 1)
            yield return null;
        ProfileRestore.ApplyWaitingPatch(_playFabService);
        FirstItems.MendSlots();
        yield return WaitForBar();
        yield return TellRepairs();
        UserDBManager.userItemsDurabilitiesTable.CheckChangeMaxDurabilityInDB();

        BeginStage(60, 0.6f, 0.7f);
        Report(1);
        Option[] heard = [GameSettings.Options.Sound, GameSettings.Options.Music];
        foreach (var option in heard)
            option.Tell(_gameSettings.Get(option));

        BeginStage(70, 0.7f, 0.8f);
        Report(1);
        yield return App.Instance.StartRoutine(_gameSettings.ApplyAll(App.Instance));
        foreach (var option in Option.All.Except(heard))
            option.Tell(_gameSettings.Get(option));

        var code = localeService.GetLanguageCode(_gameSettings.Language);
        localeService.SetLanguage(code is not null && _gameSettings.IsLanguageAvailable(code) ? _gameSettings.Language : LocaleService.DefaultLanguage);
        Run(StartUpCo());
    }

    private IEnumerator GiveFirstItems()
    {
        BeginStage(50, 0.5f, 0.6f);
        Run(firstItems.LoadDefaultItemsToUser());
        for (var progress = 0f; !firstItems.IsLoaded; progress += Time.Delta / 20)
        {
            Report(progress);
            yield return null;
        }
    }

    /// <summary>Tells the player once what was repaired or couldn't be kept, so that missing things don't come as a surprise.</summary>
    private IEnumerator TellRepairs()
    {
        var found = new List<string>();
        if (UserDBManager.WasDamaged)
            found.Add(localeService.GetString(login.IsFirstLoad ? "ids_boot_profile_lost" : "ids_boot_profile_repaired"));
        if (World.Preferences.WasDamaged && !App.IsReloaded)
            found.Add(localeService.GetString("ids_boot_options_repaired"));
        while (!login.Name.IsSettled)
            yield return null;
        if (login.Name.Describe(localeService) is { } change)
            found.Add(change);
        if (ProfileNews.Describe(localeService) is { } kept)
            found.Add(kept);
        if (found.Count == 0)
            yield break;
        var isRead = false;
        Bar.ShowAlert(localeService.GetString("ids_boot_repaired_title"), string.Join("\n\n", found), localeService.GetString("ids_alert_ok"), () => isRead = true);
        while (!isRead)
            yield return null;
        ProfileNews.MarkRead();
    }

    private IEnumerator StartUpCo()
    {
        World.Module<RenderModule>().GetReady();
        yield return WaitForBar();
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
            Fail();
            yield break;
        }

        BeginStage(100, 1, 1);
        Report(1);
        yield return WaitForBar();
        _viewsContainer.Get<CanvasGroup>()!.Alpha = 1;
        yield return _loadingLogo!.canvasGroup!.TweenAlpha(0, 0.33f);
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
        // The first walk tells a newcomer what to press, and "Play" isn't among it before its end.
        LobbyTipsWidget.showTips = isTutorialFinished && UserDBManager.user.Current.isMetaTutorialFinished;
        if (!isTutorialFinished)
            ReadAhead(SceneIds.sceneBattleTutorial);
        loadNextSceneOperation.AllowActivation = isTutorialFinished;
        if (!isTutorialFinished)
            netService.ConnectAndJoinRandomRoom((int)GameModes.Tutorial, OnTutorialRoom);
        var patience = Time.PatientNow + SecondsForRoom;
        for (var progress = 0f; !loadNextSceneOperation.IsDone; progress += Time.Delta / 10)
        {
            // The room alone has a time limit; everything else may take as long as it needs.
            if (!isTutorialFinished && !hasTutorialRoom && Time.PatientNow > patience)
                throw new TimeoutException("The first match found no room.");
            Report(progress);
            yield return null;
        }
    }

    private void ReadAhead(int scene)
    {
        loadNextSceneOperation = World.AddScene(scene);
        loadNextSceneOperation.AllowActivation = false;
    }

    private void OnTutorialRoom(int level)
    {
        hasTutorialRoom = true;
        Network.Client.IsMessageQueueRunning = false;
        Run(EnterTutorial());
    }

    private IEnumerator EnterTutorial()
    {
        yield return Wait.Seconds(3);
        loadNextSceneOperation.AllowActivation = true;
    }

    private IEnumerator WaitForBar()
    {
        // Not by the world's clock: the frame that ends here may have brought a whole scene in. Nor is that frame the bar's fault.
        var wait = Bar.WaitForProgress();
        long? start = null;
        while (wait.MoveNext())
        {
            yield return wait.Current;
            start ??= Stopwatch.GetTimestamp();
        }
        var held = start is { } since ? Stopwatch.GetElapsedTime(since) : TimeSpan.Zero;
        Log.Info(string.Create(CultureInfo.InvariantCulture, $"The loading bar held the game up for {held.TotalSeconds:0.00} s."));
    }

    private void BeginStage(int step, float from, float to)
    {
        currentProgress.SetProgressRange(from, to);
        _analyticsService.GameLoader(step);
    }

    private void Report(float progress) => Bar.SetLoadingProgress(currentProgress.GetCurrentProgress(progress));
}
