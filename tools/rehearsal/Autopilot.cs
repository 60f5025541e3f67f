using Sixfold.Engine;
using Sixfold.Game.Combat;
using Sixfold.Game.Core;
using Sixfold.Game.Match;

namespace Sixfold.Rehearsal;

/// <summary>Steers the local player by a bot's tree, and lets him come back after each death.</summary>
internal sealed class Autopilot : Component, IFighter
{
    private const float RespawnTime = 4;

    private float diedAt = -1;

    public Dictionary<int, Health> EnemyList { get; } = [];

    public bool InBattleZone { get; set; }

    public float AttackDistance => 25;

    public static void Steer(SceneObject player, string tree)
    {
        if (player.Get<PlayerInput>() is { } input)
            input.Enabled = false;
        if (player.Get<LocalLookSource>() is { } eyes)
            NamedEvents.Execute<ILookSource?>(player, CharacterEvents.AttachLookSource, eyes);
        player.Add<Autopilot>();
        player.Add<NavAgent>();
        var behavior = player.Add<BehaviorTree>();
        behavior.Tree = player.World.Content.Load<TreePlan>(tree);
        behavior.StartBehavior();
    }

    protected override void OnFrame()
    {
        foreach (var info in GameModeManager.CurrentGameMode?.playerGameInfos ?? [])
            if (info.GetPhotonView()?.Get<CharacterHealth>() is { } health && health.Owner != Owner)
                EnemyList[info.id] = health;
        if (Get<Health>() is not { } own || Get<BehaviorTree>() is not { } tree)
            return;
        if (own.IsAlive())
        {
            diedAt = -1;
            tree.StartBehavior();
            return;
        }
        tree.StopBehavior();
        if (diedAt < 0)
            diedAt = Time.Now;
        if (Time.Now - diedAt > RespawnTime)
            Get<CharacterRespawner>()?.Respawn();
    }
}
