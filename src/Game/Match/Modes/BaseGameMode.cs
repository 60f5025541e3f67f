using System.Collections;
using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Online.Rooms;

namespace Sixfold.Game.Match;

/// <summary>
/// The rules of a running match. Every client runs them; the room's master decides: he gives out teams, makes bots, keeps clock
/// and points and ends the match. Everyone's records are in <see cref="playerGameInfos"/>.
/// </summary>
public abstract partial class BaseGameMode : DIPhotonBehaviour
{
    private static readonly int[] NoPoints = [0, 0];

    /// <summary>Template of the players' character.</summary>
    [Authored] protected string playerPrefab = "Characters/Match/Player";

    /// <summary>Template of a bot.</summary>
    [Authored] protected string botPrefab = "Characters/Match/Bot";

    [Inject] private readonly IGameService gameService = null!;
    [Inject] private readonly GameSettings _gameSettings = null!;

    /// <summary>Length of a match in seconds.</summary>
    private float _gamePlayDuration;

    /// <summary>On the room's clock; 0 until the match has begun.</summary>
    private float _timeStartGame;

    public PlayerSpawnStates playerSpawnState { get; protected set; }

    /// <summary>Everyone in the match, in no order.</summary>
    public List<PlayerGameInfo> playerGameInfos { get; } = [];

    /// <summary><see cref="GameState.Finish"/> outside a room. Only the master can set it.</summary>
    public GameState CurrentGameState
    {
        get => Room is { } room ? (GameState)(room.Properties.GetValueOrDefault("C7") as int? ?? 0) : GameState.Finish;
        set => SetRoomProperty("C7", (int)value);
    }

    /// <summary>Of team 0 and team 1. Only the master can set them, by a new array.</summary>
    public int[] TeamPoints
    {
        get => Room?.Properties.GetValueOrDefault("TP") is int[] { Length: 2 } points ? points : NoPoints;
        set => SetRoomProperty("TP", value);
    }

    /// <summary>Seconds, never below 0. Also 0 before the clock runs: see <see cref="IsClockRunning"/>.</summary>
    public float GameTimeLeft => Math.Max(0, _gamePlayDuration - GameTime);

    /// <summary>Seconds since the match began.</summary>
    public float GameTime => (float)(Network.Client.Time - _timeStartGame);

    public bool IsClockRunning => _timeStartGame > 0;

    protected static Room? Room => Network.Client.CurrentRoom;

    public PlayerGameInfo? GetPlayerGameInfoById(int id) => playerGameInfos.Find(info => info.id == id);

    public PlayerGameInfo? GetPlayerGameInfoByPlayfabId(string? playfabId) =>
        string.IsNullOrEmpty(playfabId) ? null : playerGameInfos.Find(info => info.playfabId == playfabId);

    /// <summary>The local player's record; null before he has a team.</summary>
    public PlayerGameInfo? GetOwnerPlayer() => GetPlayerGameInfoById(Network.Client.LocalPlayer.ActorNumber);

    /// <param name="team">-1 for both.</param>
    public int GetBotCount(int team) => playerGameInfos.Count(info => info.IsBot && (team < 0 || info.team == team));

    /// <inheritdoc cref="GetBotCount"/>
    public int GetTeamMemberCount(int team) => playerGameInfos.Count(info => team < 0 || info.team == team);

    public PlayerGameInfo[] GetTeamMembers(int team) => [.. playerGameInfos.Where(info => info.team == team)];

    /// <summary>Members of team 0 and team 1.</summary>
    public int[] GetTeamsCount() => [GetTeamMemberCount(0), GetTeamMemberCount(1)];

    /// <summary>This client changes and sends the record: the local player's own, on the master also every bot's.</summary>
    public bool IsUnderOurControl(PlayerGameInfo? info) =>
        info != null && (info.id == Network.Client.LocalPlayer.ActorNumber || (info.IsBot && Network.Client.IsMasterClient));

    /// <summary>Sends a record that this client changed.</summary>
    /// <param name="info">One of <see cref="playerGameInfos"/>.</param>
    /// <param name="player">Null for everyone.</param>
    public void SyncGameInfo(PlayerGameInfo info, Player? player = null) => throw new NotImplementedException("Records are not sent yet.");

    /// <summary>Shows a reaction to everyone in the match.</summary>
    /// <param name="fromActorId">Record id of who reacts.</param>
    /// <param name="toActorId">Record id of who is meant.</param>
    /// <param name="reactionType">What <paramref name="reactionId"/> names.</param>
    /// <param name="reactionId">A text or an emoticon.</param>
    /// <param name="delay">Seconds until it is sent.</param>
    public void SendReaction(int fromActorId, int toActorId, ReactionType reactionType, string reactionId, float delay) =>
        throw new NotImplementedException("Reactions are not sent yet.");

    /// <summary>Ends the match for everyone. Only the master can.</summary>
    public void GameEnd() => throw new NotImplementedException("Matches do not end yet.");

    protected override void OnAppInitialized()
    {
        base.OnAppInitialized();
        gameService.gameMode = this;
        _gamePlayDuration = _gameSettings.GamePlayDuration;
        StartRoutine(WaitForStartTime());
    }

    /// <summary>Runs each frame.</summary>
    protected virtual void CustomUpdate() { }

    protected override void OnFrame() => CustomUpdate();

    protected override void OnDestroy()
    {
        if (gameService.gameMode == this)
            gameService.gameMode = null;
        base.OnDestroy();
    }

    /// <summary>The master writes it once, when he lets the match begin.</summary>
    private IEnumerator WaitForStartTime()
    {
        while (Room is { } room && _timeStartGame <= 0)
        {
            _timeStartGame = room.Properties.GetValueOrDefault("C6") as float? ?? 0;
            yield return null;
        }
    }

    private static void SetRoomProperty(string key, object value)
    {
        if (Network.Client.IsMasterClient)
            Network.Client.SetRoomProperties(new Dictionary<string, object?> { [key] = value });
    }
}
