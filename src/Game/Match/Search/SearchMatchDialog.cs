using System.Collections;
using System.Globalization;
using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Parties;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Match;

/// <summary>
/// Searches for a match, shows the map that was found and loads it. It stays on the screen until the match begins. A search that
/// fails closes it.
/// </summary>
public sealed class SearchMatchDialog : BaseViewController
{
    private const float SecondsWithMap = 1;

    /// <summary>How long the level may take to load and the match to begin.</summary>
    private const float MostSecondsToBegin = 60;

    public SceneObject? default_bg;
    public SceneObject? blueprint_bg;

    public SceneObject? lookingFrame;
    public SceneObject? mapFrame;
    public SceneObject? foundFrame;

    /// <summary>Moves while the search lasts.</summary>
    public SceneObject? globeAnim;

    public SceneObject? darkerFrame;
    public CanvasGroup? darkerFrameCanvasGroup;
    public CanvasGroup? _mapPlacer;
    public CanvasGroup? _blueprint_map_placer;
    public Label? timerText;
    public Label? mapName;
    public Label? regionField;
    public Label? playersReadyText;

    /// <summary>Pictures of the players found, lit one by one when they are ready.</summary>
    public List<Image> playersReadyIcons = [];

    public Image? _mapIcon;

    /// <summary>The map once more, blurred, behind the card.</summary>
    public Image? mapBackdrop;

    public SceneObject? readyPlayersMainObject;

    [Inject] private readonly GameSettings _gameSettings = null!;
    [Inject] private readonly INetService _netService = null!;
    [Inject] private readonly ILevelLoaderService _levelLoaderService = null!;
    [Inject] private readonly IMatchLauncherService matchLauncher = null!;
    [Inject] private readonly ILocaleService localeService = null!;
    [Inject] private readonly IPartyService parties = null!;

    /// <summary>Pictures named like their maps.</summary>
    public List<SceneObject> map_screens { get; private set; } = [];

    /// <inheritdoc cref="map_screens"/>
    public List<SceneObject> _blueprint_map_screens { get; private set; } = [];

    private GameModes _gameMode;
    private Routine? roulette;
    private Routine? found;

    /// <summary>The map pictures to draw lots among. A zombie level is chosen before the search, so it has none.</summary>
    private List<SceneObject> Screens => _gameMode switch
    {
        GameModes.Blueprint => _blueprint_map_screens,
        GameModes.Zombie => [],
        _ => map_screens,
    };

    /// <summary>The training, or the fight against zombies: no other players come.</summary>
    private bool IsForOne => _gameMode == GameModes.Zombie || (UserDBManager.WasInited && !UserDBManager.user.Current.isBattleTutorialFinished);

    private CanvasGroup? Placer => _gameMode == GameModes.Blueprint ? _blueprint_map_placer : _mapPlacer;

    public override void InitWithData(object? data)
    {
        Begin(data);
        // Only from here on: the new search ends the last one, which belonged to another dialog.
        _netService.OnSearchAbandoned += CloseAbandoned;
    }

    private void Begin(object? data)
    {
        if (SearchMatchData.Read(data) is not { } request)
        {
            Show(GameModes.Deathmatch);
            _netService.ConnectAndJoinRandomRoom(
                (int)(UserDBManager.user.Current.isBattleTutorialFinished ? GameModes.Deathmatch : GameModes.Tutorial), LevelLoadHandler);
            return;
        }

        Show(request.Mode, request.Blueprints is [var only] ? only.ToString() : request.Level > 0 ? NameOf(request.Mode, request.Level) : null);
        if (request.Mode == GameModes.Zombie)
            ShowPicture(request.Level);
        if (request.LoadsAtOnce)
        {
            LevelLoadHandler(request.Level);
            return;
        }
        matchLauncher.ForgetQuickMatch();
        if (request.OpensRoom)
            _netService.FirstCreate = true;
        if (_gameMode == GameModes.Blueprint && request.Blueprints is { Length: > 0 } blueprints)
            _netService.ConnectAndJoinRandomBlueprintRoom((int)_gameMode, blueprints, LevelLoadHandler);
        else if (!string.IsNullOrWhiteSpace(request.RoomName))
            _netService.ConnectAndJoinRoom(request.Region, request.RoomName, request.Level, (int)_gameMode, LevelLoadHandler, request.Friend);
        else if (request.IsParty)
            _netService.CreateLobbyRoom(request.Level, (int)_gameMode, request.IsPrivate, LevelLoadHandler);
        else
            _netService.ConnectAndJoinRandomRoom(request.Level, (int)_gameMode, LevelLoadHandler);
    }

    /// <summary>The match is found: shows its map and loads it.</summary>
    public void LevelLoadHandler(int level)
    {
        // A search that ended in this frame may call this after the dialog has gone.
        if (this.Exists())
            found = StartRoutine(ShowMapAndLoad(level));
    }

    protected override void OnAppInitialized()
    {
        base.OnAppInitialized();
        lookingFrame.SafeSetActive(true);
        mapFrame.SafeSetActive(false);
        foundFrame.SafeSetActive(false);
        darkerFrame.SafeSetActive(false);
        globeAnim.SafeSetActive(true);
        map_screens = MakeScreens(SceneIds.DeathmatchMaps, _mapPlacer);
        _blueprint_map_screens = MakeScreens(SceneIds.BlueprintMaps, _blueprint_map_placer);
        Cache.LoadFolder<Sprite>(WeaponTable.WeaponSolidIconsPath);
        StartRoutine(CountSeconds());
        if (regionField.Exists())
            StartRoutine(ShowRegion());
        Subscribe(NotificationType.OnGameStart, (_, _) => StartRoutine(ShowPlayersReady()));
        onClosingBegin += _ =>
        {
            roulette?.Stop();
            found?.Stop();
        };
    }

    protected override void OnDestroy()
    {
        _netService.OnSearchAbandoned -= CloseAbandoned;
        base.OnDestroy();
    }

    private void CloseAbandoned()
    {
        _netService.OnSearchAbandoned -= CloseAbandoned;
        CloseItself();
    }

    private static string NameOf(GameModes mode, int level) => mode == GameModes.Blueprint
        ? ((SceneIds.BlueprintDeathmatchLevels)level).ToString()
        : ((SceneIds.TeamdeathMatchLevels)level).ToString();

    private Sprite? FindPicture(string name) => World.Content.Load<Sprite>($"Textures/MapIcon/{name}");

    private List<SceneObject> MakeScreens<TMap>(IEnumerable<TMap> maps, CanvasGroup? placer)
    {
        var made = new List<SceneObject>();
        if (_mapIcon.Exists() && placer.Exists())
            foreach (var map in maps)
            {
                var screen = _mapIcon.Copy(placer.Transform);
                (screen.Owner.Name, screen.Sprite) = ($"{map}", FindPicture($"Map{map}"));
                screen.Owner.SetActive(false);
                made.Add(screen.Owner);
            }
        return made;
    }

    /// <param name="chosen">The map that the player asked for; null for any.</param>
    private void Show(GameModes mode, string? chosen = null)
    {
        _gameMode = mode;
        var isBlueprint = mode == GameModes.Blueprint;
        readyPlayersMainObject.SafeSetActive(!IsForOne);
        default_bg.SafeSetActive(!isBlueprint);
        blueprint_bg.SafeSetActive(isBlueprint);
        _mapPlacer.SafeGetSceneObject().SafeSetActive(!isBlueprint);
        _blueprint_map_placer.SafeGetSceneObject().SafeSetActive(isBlueprint);
        if (chosen is null)
            roulette = StartRoutine(SpinMaps());
        else
            ShowOnly(chosen);
    }

    private IEnumerator SpinMaps()
    {
        Log.Info($"Roulette map count {Screens.Count}");
        for (var i = 0; Screens.Count > 0; i = (i + 1) % Screens.Count)
        {
            ShowOnly(Screens[i].Name);
            UISoundType.ListRouletteTick.Play(GameSoundsData.Instance.matchmakingRoulette);
            for (var alpha = 0.3f; alpha < 1; alpha += 3 * Time.Delta)
            {
                SetAlpha(Placer, alpha);
                yield return null;
            }
        }
    }

    private IEnumerator ShowMapAndLoad(int level)
    {
        roulette?.Stop();
        ShowOnly(NameOf(_gameMode, level));
        SetAlpha(Placer, 1);
        UISoundType.SearchMatchMapFound.Play();

        mapName.Write(localeService.GetString((_gameMode == GameModes.Blueprint ? "ids_blueprint_mapname_" : "ids_mapname_") + level.ToString(CultureInfo.InvariantCulture)));
        // Nobody waits for a player who comes back into a match.
        if (Network.Client.CurrentRoom is { StartTime: > 0 })
            readyPlayersMainObject.SafeSetActive(false);
        ShowFaces();
        WriteReady(0);
        lookingFrame.SafeSetActive(false);
        globeAnim.SafeSetActive(false);
        ShowPicture(level);
        foundFrame.SafeSetActive(true);
        darkerFrame.SafeSetActive(true);
        SetAlpha(darkerFrameCanvasGroup, 0);
        darkerFrameCanvasGroup?.TweenAlpha(1, 0.33f);
        yield return Wait.Seconds(SecondsWithMap);
        _levelLoaderService.LoadLevel(level, false);
        for (var end = Time.PatientNow + MostSecondsToBegin; Time.PatientNow < end;)
            yield return null;
        Log.Warning("The match has not begun.");
        _netService.GiveUp();
    }

    private void ShowPicture(int level)
    {
        mapFrame.SafeSetActive(true);
        var name = _gameMode == GameModes.Zombie ? $"{(SceneIds.ZombieGameLevels)level}" : "Map" + NameOf(_gameMode, level);
        Put(_mapIcon, FindPicture(name));
        Put(mapBackdrop, World.Content.Load<Sprite>($"Textures/Maps/{name}"));
    }

    private static void Put(Image? image, Sprite? picture)
    {
        if (!image.Exists())
            return;
        image.Sprite = picture;
        image.Owner.SetActive(picture.Exists());
    }

    /// <summary>The match has begun behind the dialog.</summary>
    private IEnumerator ShowPlayersReady()
    {
        found?.Stop();
        var dark = playersReadyIcons.ToArray();
        dark.Reshuffle();
        for (var i = 0; i < dark.Length; i++)
        {
            dark[i].Color = Color.White;
            WriteReady(i + 1);
            UISoundType.SearchMatchPlayerFound.Play();
            yield return null;
        }
        UISoundType.CompleteSearchMatch.Play();
        CloseItself();
    }

    /// <summary>Counts the seconds of the search. After some time the match starts with the players who are there.</summary>
    private IEnumerator CountSeconds()
    {
        for (var seconds = 0; ; seconds++)
        {
            if (seconds == _gameSettings.MatchAutoStartTimeout)
                _netService.SetWaitingComplete();
            timerText.Write(string.Create(CultureInfo.InvariantCulture, $"{seconds / 60:D2}:{seconds % 60:D2}"));
            yield return Wait.Seconds(1);
        }
    }

    private IEnumerator ShowRegion()
    {
        while (true)
        {
            // A server that the player or a friend hosts has no region.
            regionField.Write(Network.Client switch
            {
                { OfflineMode: true } => "",
                { Region: "local" } => localeService.GetString("ids_region_local"),
                var client => client.Region,
            });
            yield return null;
        }
    }

    private void ShowOnly(string name)
    {
        foreach (var screen in Screens)
            screen.SetActive(screen.Name == name);
    }

    /// <summary>
    /// Shows the players as the search did, or the members of the party if they follow into such a match. A place that a bot takes later
    /// keeps its plain sign.
    /// </summary>
    private void ShowFaces()
    {
        var avatars = matchLauncher.PlayersInRoom.Select(player => player.avatar).ToList();
        if (avatars.Count == 0 && _gameMode == GameModes.Deathmatch && !Network.Client.OfflineMode && parties.Current is { } party)
            avatars.AddRange(party.GetLobbyMembers().Select(static member => member.AvatarId));
        if (avatars.Count == 0 && Network.Client.CurrentRoom is { } room)
            avatars.AddRange(room.Players.Select(static player => player.Avatar));
        foreach (var (icon, avatar) in playersReadyIcons.Zip(avatars))
            icon.Sprite = AvatarsData.Instance.GetAvatarById(avatar).icon ?? icon.Sprite;
    }

    private void WriteReady(int count) =>
        playersReadyText.Write(localeService.Format(_gameMode == GameModes.Zombie ? "ids_players_ready_zombie" : "ids_players_ready", count, playersReadyIcons.Count));

    private static void SetAlpha(CanvasGroup? group, float alpha)
    {
        if (group.Exists())
            group.Alpha = alpha;
    }
}
