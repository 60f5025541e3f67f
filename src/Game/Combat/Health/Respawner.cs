using System.Numerics;
using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Match;
using Sixfold.Online.Rooms;

namespace Sixfold.Game.Combat;

/// <summary>Gives a dead character its next life. The client that controls the character decides; the others follow.</summary>
public class Respawner : StateBehavior
{
    public PositioningMode PositioningMode = PositioningMode.StartLocation;

    /// <inheritdoc cref="SpawnPoint.Grouping"/>
    public int Grouping;

    /// <summary>Seconds from the death to the next life, drawn between the two each time.</summary>
    public float MinRespawnTime = 2;

    public float MaxRespawnTime = 3;

    /// <summary>Off for players, who are asked first.</summary>
    public bool ScheduleRespawnOnDeath = true;

    public bool ScheduleRespawnOnDisable;
    public AudioClipSet RespawnAudioClipSet = new();

    private Routine? scheduled;
    private LifePace returns;
    private Vector3 startPosition;
    private Quaternion startRotation = Quaternion.Identity;

    /// <summary>Raised on the client that controls the character, once it lives again.</summary>
    public GameEvent OnRespawnEvent { get; } = new();

    /// <summary>When the character comes back by itself, on this client's clock; -1 when it doesn't.</summary>
    protected double RespawnEndTime { get; private set; } = -1;

    /// <summary>Brings the character back now, or a little later when all places are taken.</summary>
    public void Respawn()
    {
        Cancel();
        if (!IsControlledHere || !IsObjectActive)
            return;
        var (position, rotation) = (Transform.Position, Transform.Rotation);
        if (PositioningMode == PositioningMode.SpawnPoint && !SpawnPoint.TryGetPlacement(Owner, Grouping, out position, out rotation, FindFoes()))
        {
            Schedule(SomeTime());
            return;
        }
        NamedEvents.Execute(Owner, CharacterEvents.WillRespawn);
        if (PositioningMode == PositioningMode.StartLocation)
            (position, rotation) = (startPosition, startRotation);
        if (PositioningMode != PositioningMode.None)
            Move(position, rotation);
        if (View?.Call(nameof(RespawnRPC), CallTarget.All) is not true)
            BeginLife();
        OnRespawnEvent.Invoke();
    }

    internal void PlaySound() => RespawnAudioClipSet.Play(Owner);

    public override void PoolDispose()
    {
        Cancel();
        RespawnEndTime = -1;
        returns = default;
        base.PoolDispose();
    }

    protected override void OnAppInitialized()
    {
        base.OnAppInitialized();
        (startPosition, startRotation) = (Transform.Position, Transform.Rotation);
        Hear(Owner, CharacterEvents.Death, OnDeath);
    }

    protected override void OnDisable()
    {
        base.OnDisable();
        if (ScheduleRespawnOnDisable && scheduled is null && IsObjectActive && !IsDestroyed)
            Schedule(SomeTime());
    }

    protected override void OnDestroy()
    {
        Cancel();
        base.OnDestroy();
    }

    protected void Schedule(float seconds)
    {
        Cancel();
        scheduled = Scheduler.After(seconds, () =>
        {
            if (this.Exists())
                Respawn();
        });
    }

    /// <summary>Notes when the character comes back.</summary>
    protected void Expect(float seconds) => RespawnEndTime = Time.Now + seconds;

    private void OnDeath(Vector3 position, Vector3 force, SceneObject? attacker)
    {
        if (!IsControlledHere || !ScheduleRespawnOnDeath)
            return;
        var delay = SomeTime();
        Schedule(delay);
        if (View?.Call(nameof(OnDeathRPC), CallTarget.All, delay) is not true)
            Expect(delay);
    }

    [RemoteCall]
    private void OnDeathRPC(float respawnDelay) => Expect(respawnDelay);

    [RemoteCall]
    private void RespawnRPC(Player sender)
    {
        if (IsObjectActive && (sender.IsLocal || returns.Take(Network.Client.CallTime)))
            BeginLife();
    }

    private void BeginLife()
    {
        NamedEvents.Execute(Owner, CharacterEvents.Respawn);
        Owner.SetActive(true);
        RespawnEndTime = -1;
        // While the body still lies there, <see cref="FallenBody"/> plays the sound later, where the character is then seen.
        if (Get<FallenBody>() is not { IsLying: true })
            PlaySound();
    }

    /// <summary>Places of all living characters of other teams.</summary>
    private List<Vector3> FindFoes()
    {
        var team = Get<UserInfoTraker>()?.GetTeam() ?? UserInfoTraker.NoTeam;
        var foes = new List<Vector3>();
        foreach (var info in GameModeManager.CurrentGameMode?.playerGameInfos ?? [])
            if (info.team != team && info.GetPhotonView()?.Get<Health>() is { } foe && foe.IsAlive())
                foes.Add(foe.Transform.Position);
        return foes;
    }

    private void Move(Vector3 position, Quaternion rotation)
    {
        if (Get<CharacterLocomotion>() is { } locomotion)
            locomotion.Teleport(position, rotation);
        else
            Transform.SetPlace(position, rotation);
    }

    private float SomeTime() => URandom.gameplay.Range(MinRespawnTime, MaxRespawnTime);

    private void Cancel()
    {
        scheduled?.Stop();
        scheduled = null;
    }
}
