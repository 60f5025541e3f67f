using System.Collections;
using System.Numerics;
using Sixfold.Engine;
using Sixfold.Game.Combat;
using Sixfold.Game.Core;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Match;

/// <summary>One player against waves of zombies. After each wave the player is led to where the next one comes.</summary>
public sealed class ZombieGameMode : BaseGameMode
{
    /// <summary>Seconds from the last kill of a wave until the player walks on.</summary>
    private const float PauseBeforeWalk = 0.5f;

    /// <summary>Seconds after which a walk counts as failed, and the player is put at its end.</summary>
    private const float LongestWalk = 20;

    /// <summary>Seconds from the last kill to the end.</summary>
    [Authored] private float delayTimeWin = 2;

    /// <summary>Seconds from the player's death to the end.</summary>
    [Authored] private float delayTimeLose = 1;

    [Authored] private List<ZombieWaveSettings> Waves = [];

    [Inject] private readonly IDelayedCallService _delayedCallService = null!;

    /// <summary>Dead zombies that are out of sight and can be used again.</summary>
    private readonly Queue<SceneObject> _freeZombies = new();

    private int _countBotOnScene;
    private int _killCount;
    private int totalKillCount;
    private int totalHeadshotKillCount;
    private bool _waveStarted;
    private bool _inCinematic;
    private bool isEnding;
    private bool isWin = true;

    public int TotalWavesCount => Waves.Count;

    /// <summary>-1 before the first wave.</summary>
    public int CurrentWaveIndex { get; private set; } = -1;

    private ZombieWaveSettings Wave => Waves[CurrentWaveIndex];

    private CharacterLocomotion? Locomotion => GetOwnerPlayer()?.GetPhotonView()?.Get<CharacterLocomotion>();

    /// <summary>Call it when a character dies.</summary>
    public void KillReport(bool isHeadshot, SceneObject? killer, SceneObject target)
    {
        if (target.Get<PhotonView>() is { IsOwnedByLocalPlayer: true })
            End(won: false, delayTimeLose);
    }

    protected override void OnAppInitialized()
    {
        base.OnAppInitialized();
        Dispatch(NotificationType.ShowView, ShowViewNotificationParams.Get(ViewName.ZombieGameScreen, ViewCreationOptions.DisplayWithoutAnimation));
    }

    protected override int SpawnGroup(PlayerGameInfo info) => 0;

    protected override void SpawnBots() { }

    protected override void CustomUpdate()
    {
        if (CurrentGameState != GameState.Play || playerSpawnState != PlayerSpawnStates.Spawned || _inCinematic || isEnding)
            return;
        if (!_waveStarted)
        {
            CurrentWaveIndex++;
            _killCount = 0;
            _waveStarted = true;
        }
        else if (_killCount >= Wave.TotalZombieCount)
        {
            StartRoutine(LeaveWave());
        }
        else if (_countBotOnScene + _killCount < Wave.TotalZombieCount && _countBotOnScene < Wave.ZombieAtSameTime)
        {
            BringZombie(CurrentWaveIndex + 1);
        }
    }

    protected override void OnGameEnd()
    {
        foreach (var info in playerGameInfos)
            DestroyCharacter(info);
        World.Find<CameraController>()?.Owner.Destroy();
        var dark = new SceneObject("camera").Add<Camera>();
        (dark.clear, dark.layerMask) = (ClearMode.Color, 0);
        Dispatch(NotificationType.CloseView, CloseViewNotificationParams.Get(ViewName.ZombieGameScreen, false));
        Dispatch(NotificationType.ShowView, ShowViewNotificationParams.Get(
            ViewName.ZombieRewardScreen, data: new ZombieResult(isWin, totalKillCount, totalHeadshotKillCount).Write()));
    }

    private void BringZombie(int group)
    {
        if (_freeZombies.TryDequeue(out var known))
        {
            var respawner = known.Get<Respawner>()!;
            respawner.Grouping = group;
            respawner.Respawn();
        }
        else
        {
            if (!SpawnPoint.TryGetPlacement(null, group, out var position, out var rotation, Locomotion is { } player ? [player.Position] : [])
                || Network.CreateRoomObject(botPrefab, position, rotation) is not { } view)
                return;
            var zombie = view.Get<ZombieController>()!;
            zombie.SetDisableCallBack(() => _freeZombies.Enqueue(zombie.Owner));
            zombie.SetDeathCallBack(CountKill);
        }
        _countBotOnScene++;
    }

    private void CountKill(bool isHeadshot)
    {
        if (isHeadshot)
            totalHeadshotKillCount++;
        totalKillCount++;
        _killCount++;
        _countBotOnScene--;
    }

    private IEnumerator LeaveWave()
    {
        _inCinematic = true;
        Dispatch(NotificationType.OnCompleteZombieWave);
        var player = Locomotion;
        var input = player?.Get<PlayerInput>();
        if (input is not null)
            input.AllowLookVector = false;
        player?.GetAbility<Aim>()?.Stop(force: true);
        if (CurrentWaveIndex == Waves.Count - 1)
        {
            End(won: true, delayTimeWin);
            yield break;
        }
        yield return Wait.Seconds(PauseBeforeWalk);
        if (player.Exists())
            yield return Walk(player, GetPlaces(player.Position, Wave.PathToNextWave));
        if (input.Exists())
            input.AllowLookVector = true;
        if (_inCinematic)
            BeginNextWave();
        Dispatch(NotificationType.OnStartZombieWave);
    }

    /// <summary>Begins the next wave, even if the player is still walking the last steps.</summary>
    private void BeginNextWave() => _waveStarted = _inCinematic = false;

    private IEnumerator Walk(CharacterLocomotion player, List<AbilityStartLocation> places)
    {
        var isThere = false;
        if (player.GetAbility<RailMovement>()?.StartMoving(places, BeginNextWave, () => isThere = true) is not true)
            yield break;
        for (var left = LongestWalk; !isThere && player.Exists() && !player.IsDead; left -= CurrentGameState == GameState.Play ? Time.Delta : 0)
        {
            if (left < 0)
            {
                player.Teleport(places[^1].position, places[^1].rotation);
                player.GetAbility<RailMovement>()!.Stop(force: true);
                yield break;
            }
            yield return null;
        }
    }

    /// <summary>The places through which the player walks around obstacles to the next wave.</summary>
    private static List<AbilityStartLocation> GetPlaces(Vector3 from, SceneObject? path)
    {
        var places = new List<AbilityStartLocation>();
        var way = new List<Vector3>();
        foreach (var place in path?.Transform.Children ?? [])
        {
            way.Clear();
            Navigation.FindPath(from, place.Position, way);
            foreach (var bend in way)
            {
                var ahead = (bend - from) with { Y = 0 };
                if (ahead.Length() < 1)
                    continue;
                places.Add(new AbilityStartLocation { position = bend, rotation = Angles.LookRotation(ahead, Vector3.UnitY), SpeedUp = true });
                from = bend;
            }
            if (places.Count > 0)
                places[^1].rotation = place.Rotation;
        }
        return places;
    }

    /// <summary>Only the first end counts: a player who dies after the last kill has won all the same.</summary>
    private void End(bool won, float delay)
    {
        if (isEnding)
            return;
        (isEnding, isWin) = (true, won);
        _delayedCallService.DelayedCall(delay, GameEnd, checkNull: true);
    }
}
