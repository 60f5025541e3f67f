using Sixfold.Engine;
using Sixfold.Game.Combat;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Match;

namespace Sixfold.Rehearsal;

/// <summary>Steers the local player's character by a bot's tree, and brings it back after each death.</summary>
internal sealed class Autopilot : Component, IFighter
{
    private const float RespawnTime = 4;

    /// <summary>Metres to keep from a zombie while a gun is in hand.</summary>
    private const float SafeDistance = 5;

    private Skill? skill;
    private WeaponClass? mainGun;
    private double diedAt = -1;

    public Dictionary<int, Health> EnemyList { get; } = [];

    public bool InBattleZone { get; set; }

    public float AttackDistance => 25;

    /// <param name="player">The local player's character.</param>
    /// <param name="skill">How well he plays; null for as well as a bot.</param>
    /// <param name="tree">By which such a player behaves.</param>
    public static void Steer(SceneObject player, Skill? skill = null, string tree = Skill.AmongBots)
    {
        if (player.Get<PlayerInput>() is { } input)
            input.Enabled = false;
        if (player.Get<LocalLookSource>() is { } eyes)
            NamedEvents.Execute(player, CharacterEvents.AttachLookSource, eyes);
        player.Add<Autopilot>().skill = skill;
        player.Add<NavAgent>();
        var behavior = player.Add<BehaviorTree>();
        if (skill is null)
            behavior.Tree = player.World.Content.Load<TreePlan>("Trees/Bot");
        else
            skill.Learn(behavior, tree);
    }

    protected override void OnFrame()
    {
        foreach (var info in GameModeManager.CurrentGameMode?.playerGameInfos ?? [])
            if (info.GetPhotonView()?.Get<CharacterHealth>() is { } health && health.Owner != Owner)
                EnemyList[info.id] = health;
        if (Get<Health>() is not { } own || Get<BehaviorTree>() is not { } tree)
            return;
        if (Get<CharacterLocomotion>()!.IsActive<RailMovement>())
        {
            // The match itself leads the character on.
            tree.StopBehavior();
            Get<NavAgent>()!.Destination = null;
            return;
        }
        if (own.IsAlive())
        {
            if (!tree.IsRunning && skill is null)
                World.Find<AIShooterAgent>()?.Teach(tree, GameModeManager.CurrentGameMode!.GetOwnerPlayer()!);
            diedAt = -1;
            // With a knife in hand, let the zombies come near and go to them.
            var hasKnife = Get<Inventory>()?.Held is { weaponClass: WeaponClass.Knife };
            tree.SetVariable("Near", hasKnife ? 0.5f : SafeDistance);
            tree.SetVariable("Far", hasKnife ? 1.6f : 40);
            tree.StartBehavior();
            if (tree.RunningTask is not FireFight)
                TakeMainGun();
            return;
        }
        tree.StopBehavior();
        Get<NavAgent>()!.Destination = null;
        if (diedAt < 0)
            diedAt = Time.Now;
        if (Time.Now - diedAt > RespawnTime)
            Get<CharacterRespawner>()?.Respawn();
    }

    /// <summary>A gun that ran dry has made room for the pistol.</summary>
    private void TakeMainGun()
    {
        if (Get<Inventory>()?.Held is not { } held || Get<ItemSetManager>() is not { } sets)
            return;
        mainGun ??= held.weaponClass;
        var isLoaded = Get<Inventory>()!.GetItem(0, ItemType.Of(mainGun.Value))?.Action is ShootableWeapon gun && gun.ClipRemaining + gun.Reserve > 0;
        if (held.weaponClass == WeaponClass.Pistol && isLoaded)
            Get<CharacterLocomotion>()?.GetAbility<EquipUnequip>()?.StartEquipUnequip(sets.GetItemSetIndexByWeaponClass(mainGun.Value, 0), force: false);
    }
}
