using System.Numerics;
using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;

namespace Sixfold.Game.Combat;

/// <summary>
/// Half a second of a fight: fires at the target while stepping aside, or takes a grenade in hand. If the grenade is in hand when the next
/// half second begins, it is thrown.
/// </summary>
public sealed class FireFight : FighterTask
{
    private const float Length = 0.5f;

    /// <summary>One in so many takes a grenade.</summary>
    private const int GrenadeChance = 20;

    /// <summary>Degrees between body and target within which it fires: a gun doesn't shoot sideways.</summary>
    private const float MostAside = 15;

    public SharedVariable<SceneObject?> Target = new();

    /// <summary>How fast it steps aside, as a share of its walk.</summary>
    public SharedVariable<float> Speed = new(1);

    /// <summary>Degrees that the aim wanders off the target.</summary>
    public SharedVariable<float> aimError = new();

    /// <summary>As <see cref="LookTo.angularSpeed"/>.</summary>
    public float angularSpeed = 10;

    private readonly UnsteadyHand hand = new();
    private LocalLookSource? eyes;
    private Use? use;
    private EquipUnequip? equip;
    private ItemSetManager? itemSets;
    private float timer;
    private bool useGrenade;

    private bool HasGrenadeInHand => itemSets?.GetCurrentActiveItemType(0)?.Name == nameof(WeaponClass.Grenade);

    protected override void OnStart()
    {
        (eyes, itemSets) = (Owner.Get<LocalLookSource>(), Owner.Get<ItemSetManager>());
        (use, equip) = (Locomotion?.GetAbility<Use>(), Locomotion?.GetAbility<EquipUnequip>());
        timer = 0;
        var strafe = URandom.gameplay.Range(0, 3) switch { 1 => -Speed.Value, 2 => Speed.Value, _ => 0 };
        useGrenade = URandom.gameplay.Range(0, GrenadeChance) == 0;
        if (Locomotion is null)
            return;
        if (HasGrenadeInHand && use is not null)
        {
            if (use.IsActive)
                Locomotion.TryStopAbility(use);
            else
                Locomotion.TryStartAbility(use);
        }
        Locomotion.InputVector = new Vector2(strafe, 0);
    }

    protected override TreeStatus OnUpdate()
    {
        if (!Target.Value.Exists() || Target.Value.GetInParents<Health>() is { } health && !health.IsAlive())
            return TreeStatus.Failure;
        timer += Delta;
        var isOver = timer >= Length;
        // Fire in the last frame, too: where frames are long, it is much of the time. But the next task turns the body in it.
        Fight(Target.Value, Transform.TurnTowards(Target.Value.Transform.Position, angularSpeed, isOver ? 0 : Delta));
        return isOver ? TreeStatus.Success : TreeStatus.Running;
    }

    /// <param name="target">The enemy.</param>
    /// <param name="aside">Degrees between it and the body.</param>
    private void Fight(SceneObject target, float aside)
    {
        if (HasGrenadeInHand)
            return;
        if (useGrenade && itemSets is not null)
        {
            if (equip is { IsActive: false })
                equip.StartEquipUnequip(itemSets.GetItemSetIndexByWeaponClass(WeaponClass.Grenade, 0), force: true);
            return;
        }
        Aim(target);
        if (aside < MostAside)
            use?.Repeat();
    }

    private void Aim(SceneObject target)
    {
        if (eyes is not null)
            (eyes.Target, eyes.TargetOffset) = (target, hand.Miss(Transform, target, aimError.Value));
    }
}
