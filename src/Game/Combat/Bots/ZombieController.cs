using System.Collections;
using System.Numerics;
using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Match;

namespace Sixfold.Game.Combat;

/// <summary>
/// Sets a zombie on the local player and holds it while the game is paused. Tells the match when the zombie dies, and when its body is out
/// of sight and can be used again.
/// </summary>
public sealed class ZombieController : DIBehaviour
{
    public BehaviorTree? behaviour;
    public NavAgent? agent;
    public Animator? animator;

    /// <summary>What it may wear instead of the model's own.</summary>
    public List<Material> shirts = [], trousers = [];

    /// <summary>Seconds that the dead zombie lies there before it is put away.</summary>
    public float lieTime = 4;

    private Action? _disableCallBack;
    private Action<bool>? _deathCallBack;

    public bool IsPlayModeState => GameModeManager.CurrentGameMode is { CurrentGameState: GameState.Play };

    public void SetDisableCallBack(Action callBack) => _disableCallBack = callBack;

    /// <param name="callBack">Told whether it was a head shot.</param>
    public void SetDeathCallBack(Action<bool> callBack) => _deathCallBack = callBack;

    /// <summary>Bound to <see cref="Health.OnDeathEvent"/>.</summary>
    public void OnDeath(bool isHeadShot, int weaponUpgradeId, SceneObject? attacker)
    {
        SetAlive(false);
        if (animator is not null)
            Fall.Begin(animator, Transform.Position, attacker.Exists() && Vector3.Dot(attacker.Transform.Position - Transform.Position, Transform.Forward) > 0);
        StartRoutine(PutAway());
        _deathCallBack?.Invoke(isHeadShot);
    }

    /// <summary>Bound to <see cref="Health.OnDamageEvent"/>.</summary>
    public void OnDamage(float amount, Vector3 position, Vector3 force, SceneObject? attacker) => animator?.SetTrigger("Hurt");

    protected override void OnAppInitialized()
    {
        base.OnAppInitialized();
        Subscribe(NotificationType.OnGamePauseStatus, OnGamePauseStatus);
        NamedEvents.Register(Owner, CharacterEvents.Respawn, OnRespawn);
    }

    protected override void OnFirstFrame()
    {
        Dress();
        FindPlayer();
    }

    protected override void OnFrame() => animator?.SetFloat("Speed", agent is { Enabled: true } ? agent.Velocity.Length() : 0);

    protected override void OnDisable()
    {
        if (!IsDestroyed && !Owner.IsDestroyed)
            _disableCallBack?.Invoke();
    }

    private void OnRespawn()
    {
        Dress();
        SetAlive(true);
        FindPlayer();
    }

    private void SetAlive(bool isAlive)
    {
        animator?.SetBool("Dead", !isAlive);
        if (agent is not null)
            (agent.Enabled, agent.Destination, agent.IsStopped) = (isAlive, null, false);
        if (behaviour is not null)
            behaviour.Enabled = isAlive;
    }

    /// <summary>In other clothes in each life, or a wave would be one zombie many times.</summary>
    private void Dress()
    {
        foreach (var part in animator?.Owner.GetAllInChildren<MeshRenderer>() ?? [])
        {
            part.SetMaterial("Shirt", Draw(shirts));
            part.SetMaterial("Pants", Draw(trousers));
        }

        static Material? Draw(List<Material> clothes) => clothes.ElementAtOrDefault(URandom.visual.Range(0, clothes.Count + 1));
    }

    private void FindPlayer()
    {
        if (World.Find<LocalPlayer>() is { } player)
            behaviour?.SetVariable("Target", player.Owner);
    }

    private void OnGamePauseStatus(NotificationType type, NotificationParams? data)
    {
        if (data.TryGetFlag(out var isPaused) && agent is { IsActiveAndEnabled: true } && agent.IsStopped != isPaused)
            agent.IsStopped = isPaused;
    }

    private IEnumerator PutAway()
    {
        yield return Wait.Seconds(lieTime);
        Owner.SetActive(false);
    }
}
