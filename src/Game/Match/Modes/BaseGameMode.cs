using System.Collections;
using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Social;
using Sixfold.Game.Ui;
using Sixfold.Online.Rooms;

namespace Sixfold.Game.Match;

/// <summary>
/// The rules of a running match. Every client runs them, and the room's master decides: its client gives out teams, makes bots, keeps clock and
/// points and ends the match. Everyone's records are in <see cref="playerGameInfos"/>.
/// </summary>
public abstract partial class BaseGameMode : DIPhotonBehaviour
{
    /// <summary>Frames in which the level's own objects get ready.</summary>
    private const int FramesUntilReady = 10;

    /// <summary>Seconds that the master waits at the end for players with bad lines to report their last deeds.</summary>
    private const float PatienceAtEnd = 2;

    /// <summary>Seconds after which the match ends even without the master's last message. A broken connection is noticed a second later.</summary>
    private const float PatienceForLastWord = 4;

    /// <summary>Seconds that a player who came back as the match ended waits for his record and team.</summary>
    private const float PatienceForRecord = 10;

    /// <summary>
    /// Seconds without a fight after which the player leaves. Each second of a fight makes up for one. A master who loads for long or stands still
    /// is replaced sooner, and the next one brings bots at once.
    /// </summary>
    private const float PatienceForFight = 9;

    /// <summary>For how many of them a frame counts at most: the first ones on a map may take long.</summary>
    private const float LongestFrame = 0.5f;

    /// <summary>Sounds of the level itself, heard while the match runs.</summary>
    [Authored] private List<AudioSource> mapsSounds = [];

    [Inject] protected readonly INetService netService = null!;
    [Inject] protected readonly GameSettings gameSettings = null!;
    [Inject] protected readonly IGameService gameService = null!;
    [Inject] protected readonly IVoiceService voiceService = null!;
    [Inject] protected readonly IMatchLauncherService match_launch_service = null!;

    /// <summary>Length of a match in seconds.</summary>
    private float _gamePlayDuration;

    /// <summary>On the room's clock; 0 until the match has begun.</summary>
    private float _timeStartGame;

    private bool hasEnded;

    /// <summary>When the match ends without the master's last message, by <see cref="Time.PatientNow"/>. It starts anew with each new master.</summary>
    private double lastWordDue;

    /// <summary>On the master: actor numbers of the players who know that time is up, and have reported all that they did before.</summary>
    private readonly HashSet<int> done = [];

    public PlayerSpawnStates playerSpawnState { get; private set; }

    /// <summary>Everyone in the match, in no order.</summary>
    public List<PlayerGameInfo> playerGameInfos { get; } = [];

    /// <summary><see cref="GameState.Finish"/> outside a room. Only the master can set it.</summary>
    public GameState CurrentGameState
    {
        get => Room?.State ?? GameState.Finish;
        set => Room?.State = value;
    }

    /// <summary>Of team 0 and team 1. Only the master can set them, by a new array.</summary>
    public int[] TeamPoints
    {
        get => Room?.TeamPoints ?? [0, 0];
        set => Room?.TeamPoints = value;
    }

    /// <summary>
    /// The average <see cref="PlayerForm"/> of the people who were there as the match began. Bots fight by it to the end, even after a change of
    /// master.
    /// </summary>
    public int PeoplesForm => Room?.PeoplesForm ?? 0;

    /// <summary>Seconds, never below 0. Also 0 before the clock runs: see <see cref="IsClockRunning"/>. Set on the master, it ends the match sooner.</summary>
    public float GameTimeLeft
    {
        get => Math.Max(0, _gamePlayDuration - GameTime);
        set => _gamePlayDuration = GameTime + value;
    }

    /// <summary>Seconds since the match began.</summary>
    public float GameTime => (float)(Network.Client.Time - _timeStartGame);

    public bool IsClockRunning => _timeStartGame > 0;

    /// <summary>The player has been shown the result, so nothing more is needed from the room.</summary>
    public bool IsResultTold { get; private set; }

    protected static Room? Room => Network.Client.CurrentRoom;

    protected static bool IsMaster => Network.Client.IsMasterClient;

    /// <summary>The master has given the local player his record and his team, which come one after the other.</summary>
    private bool HasPlace => playerSpawnState != PlayerSpawnStates.SendReady && GetOwnerPlayer() is not null;

    /// <summary>Everyone in the room has heard, or is about to hear, that time is up: nothing that happens from now on counts.</summary>
    protected bool IsOver { get; private set; }

    /// <summary>Ends the match for everyone. Only the master can.</summary>
    public void GameEnd()
    {
        if (!IsMaster || CurrentGameState == GameState.Finish)
            return;
        // The new state goes to all players by way of the server. What they did before it reaches them still counts.
        CurrentGameState = GameState.Finish;
        netService.TotalCloseCurrentRoom();
    }

    public override void OnRoomPropertiesChanged(IReadOnlyDictionary<string, object?> changed)
    {
        if (!changed.ContainsKey(RoomCodes.State))
            return;
        if (!IsOver && CurrentGameState == GameState.Finish)
            BeOver();
        if (CurrentGameState is GameState.Play or GameState.Finish)
            Lead();
    }

    public override void OnMasterSwitched(Player newMaster)
    {
        // What this client said as master while another had the post already reached nobody.
        answered.Clear();
        if (playerSpawnState == PlayerSpawnStates.SendReady)
            SendReady();
        if (newMaster.IsLocal)
            TakeOverPoints();
        if (IsOver && !hasEnded)
            BeOver();
        Lead();
    }

    protected virtual void OnGameStart() { }

    /// <summary>Called once on every client. The records and points are final.</summary>
    protected abstract void OnGameEnd();

    /// <summary>Called on the master once everything that happened before the end has been reported.</summary>
    protected virtual void SettlePoints() { }

    /// <summary>Called on a new master, to add points that the last one didn't get to count.</summary>
    protected virtual void TakeOverPoints() { }

    /// <summary>Runs each frame.</summary>
    protected virtual void CustomUpdate() { }

    protected override void OnAppInitialized()
    {
        base.OnAppInitialized();
        gameService.gameMode = this;
        GameplayDebugService.StartHookAllException();
        _gamePlayDuration = gameSettings.GamePlayDuration;
        Subscribe(NotificationType.OnReactionChanged, OnReactionChanged);
    }

    protected override void OnFirstFrame()
    {
        StartRoutine(EnterMatch());
        StartRoutine(WaitForStartTime());
        CallLater(FillPlaces, 1, 1);
    }

    protected override void OnFrame() => CustomUpdate();

    protected override void OnDestroy()
    {
        LeaveTalk();
        if (gameService.gameMode == this)
            gameService.gameMode = null;
        GameplayDebugService.StopHookAllExceptions();
        base.OnDestroy();
    }

    private IEnumerator EnterMatch()
    {
        for (var i = 0; i < FramesUntilReady; i++)
            yield return null;
        Network.Client.IsMessageQueueRunning = true;
        // Players who came meanwhile are known in the next frame, and the strength of the bots depends on all of them.
        yield return null;
        if (!IsOver && CurrentGameState == GameState.Finish)
            BeOver();
        SendReady();
        StartRoutine(DemandFight());
        GameStart();
    }

    /// <summary>
    /// Whatever the master and the others do or say: the player stands before foes in a match that runs, or gives it up. What the server refuses
    /// disappears again.
    /// </summary>
    private IEnumerator DemandFight()
    {
        for (float idle = 0, fought = 0; !IsOver && !Network.Client.OfflineMode;)
        {
            // The server's clock, by which others get their time, too. It stands still for who has left.
            var before = Network.Client.Time;
            yield return null;
            var seconds = (float)Math.Clamp(Network.Client.Time - before, 0, LongestFrame);
            var isFight = IsClockRunning && GetOwnerPlayer() is { } own && HasBody(own) && HasFoe(own);
            fought += isFight ? seconds : 0;
            idle = Math.Max(0, idle + (isFight ? -seconds : seconds));
            // Whoever has fought for longer than is left reads his result, whatever became of his foes.
            if (idle < PatienceForFight || GameTimeLeft < fought)
                continue;
            Log.Warning("There is no fight here.");
            netService.GiveUp();
            yield break;
        }
    }

    private bool HasFoe(PlayerGameInfo own)
    {
        // No lambda: this is asked each frame.
        foreach (var info in playerGameInfos)
            if (info.team != own.team && HasBody(info))
                return true;
        return false;
    }

    /// <summary>The master's records could name any thing of the level as somebody's body, or one body as that of several.</summary>
    private bool HasBody(PlayerGameInfo info) =>
        info.GetPhotonView() is { RoomView: { } body } view && body.Template == (info.IsBot ? botPrefab : playerPrefab) && GetPlayerGameInfoOf(view) == info;

    private void SendReady() => View?.Call(nameof(PlayerReadyRPC), CallTarget.Master);

    [RemoteCall(FromAnyone = true)]
    private void PlayerReadyRPC(Player sender)
    {
        if (!IsMaster)
            return;
        OnPlayerReady(sender);
        // The player dropped out before the end, and returns for the result.
        if (hasEnded)
            View?.Call(nameof(GameEndRPC), sender);
    }

    private void GameStart()
    {
        foreach (var sound in mapsSounds)
            sound.Play();
        StartMusic();
        Lead();
        OnGameStart();
    }

    /// <summary>Takes the match to its next step, if this client is the master. Does nothing when that was done already.</summary>
    private void Lead()
    {
        if (!IsMaster)
            return;
        switch (CurrentGameState)
        {
            case GameState.Prepare or GameState.Loading:
                TeamPoints = [0, 0];
                Room?.PeoplesForm = PlayerForm.Average(Room.Players);
                CurrentGameState = GameState.Play;
                break;
            case GameState.Play when Room is { StartTime: <= 0 } room:
                room.StartTime = (float)Network.Client.Time;
                break;
            case GameState.Finish:
                StartRoutine(TellEnd());
                break;
        }
    }

    private void StartMusic()
    {
        var level = Room?.Level ?? 0;
        var mode = Room?.Mode ?? GameModes.Deathmatch;
        var (music, place) = mode switch
        {
            GameModes.Zombie => (UIMusicType.ZombieGameLevel, (object)(SceneIds.ZombieGameLevels)level),
            GameModes.Blueprint => (UIMusicType.BlueprintLevelMusic, (SceneIds.BlueprintDeathmatchLevels)level),
            GameModes.Tutorial => (UIMusicType.BattleTutorialMusic, null!),
            _ => (UIMusicType.TeamdeathMatchLevel, (SceneIds.TeamdeathMatchLevels)level),
        };
        if (mode != GameModes.Tutorial || !UserDBManager.user.Current.isBattleTutorialFinished)
            Dispatch(NotificationType.StartUIMusic, PlayMusicNotificationParams.Create(music, 1, place));
    }

    private IEnumerator WaitForStartTime()
    {
        // The server sets it anew as the master's word arrives, which a bad line may have held up.
        for (var known = 0.0; Room is { } room && (!IsClockRunning || Time.RealNow < known + PatienceWithLoaders);)
        {
            _timeStartGame = room.StartTime;
            known = IsClockRunning && known == 0 ? Time.RealNow : known;
            yield return null;
        }
    }

    private void BeOver()
    {
        IsOver = true;
        lastWordDue = Time.PatientNow + PatienceForLastWord;
        StartRoutine(TellDone());
    }

    private IEnumerator TellDone()
    {
        // Kills are booked one frame late, so wait until the last ones are.
        yield return null;
        yield return null;
        View?.Call(nameof(DoneRPC), CallTarget.Master);
        while (Time.PatientNow < lastWordDue && !hasEnded)
            yield return null;
        if (!hasEnded && !IsMaster)
            EndHere();
    }

    [RemoteCall(FromAnyone = true)]
    private void DoneRPC(Player sender) => done.Add(sender.ActorNumber);

    private IEnumerator TellEnd()
    {
        for (var end = Time.PatientNow + PatienceAtEnd; Time.PatientNow < end && !IsEveryoneDone();)
            yield return null;
        if (!IsMaster)
            yield break;
        if (!hasEnded)
            SettlePoints();
        View?.Call(nameof(GameEndRPC), CallTarget.All);
    }

    /// <summary>Whether all players have reported. One who still loads the level has no record and nothing to report.</summary>
    private bool IsEveryoneDone()
    {
        foreach (var player in Room?.Players ?? [])
            if (!done.Contains(player.ActorNumber) && GetPlayerGameInfoById(player.ActorNumber) is not null)
                return false;
        return true;
    }

    [RemoteCall]
    private void GameEndRPC()
    {
        // The server sees to it that time is up only when it is.
        if (IsOver && !hasEnded)
            EndHere();
    }

    private void EndHere()
    {
        hasEnded = true;
        foreach (var sound in mapsSounds)
            sound.Stop();
        if (HasPlace)
            End();
        else
            StartRoutine(EndLate());
    }

    private void End()
    {
        IsResultTold = true;
        OnGameEnd();
        Dispatch(NotificationType.ChangeCameraRenderMaterial, new NotificationParams());
    }

    /// <summary>
    /// The local player has no place in the match at its end. One who dropped out and came back at the last moment waits for it: without his team
    /// a win would count as a defeat. One who never had a place leaves the match.
    /// </summary>
    private IEnumerator EndLate()
    {
        for (var end = Time.PatientNow + PatienceForRecord; Time.PatientNow < end && playerSpawnState == PlayerSpawnStates.SendReady;)
            yield return null;
        if (HasPlace)
        {
            End();
            yield break;
        }
        netService.TellMissedEnd();
        netService.LeaveRoom();
    }
}
