using System.Numerics;
using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Combat;

/// <summary>Strikes the enemy in front. The blow lands a moment after the arm begins to move.</summary>
public sealed class MeleeWeapon : UsableItem
{
    public float DamageAmount = 50;
    public float HeadDamageMultiplier = 1;

    /// <summary>Metres from the eye.</summary>
    public float reach = 2.2f;

    /// <summary>Half the width of the blow, in metres: it needn't be aimed exactly.</summary>
    public float width = 0.35f;

    /// <summary>Seconds until it lands.</summary>
    public float hitDelay = 0.12f;

    public float impactForce = 5;

    /// <summary>Follows the point of the blade.</summary>
    public KnifeTrail? trail;

    /// <summary>Seconds in which the blade is seen to cut.</summary>
    public float trailTime = 0.25f;

    protected override void UseOnce()
    {
        ShowUse();
        Item.Inventory?.TellHands(HandSign.Use);
        Scheduler.After(hitDelay, () =>
        {
            if (this.Exists() && Item.IsEquipped)
                Strike();
        });
    }

    protected override void ShowUse()
    {
        base.ShowUse();
        if (trail is null || Item.VisibleObject?.FindDeep("Muzzle") is not { } point)
            return;
        var arc = ObjectPool.Take(trail.Owner, point.Transform.Position, Quaternion.Identity, point.Transform);
        arc.Get<Trail>()?.Clear();
        arc.MoveToLayer(point.Layer);
        Scheduler.After(trailTime, () =>
        {
            // Not as the arc's own routine: the knife may be put away by now, and would keep the arc for its next time in hand.
            if (arc.Exists() && arc.Get<KnifeTrail>() is { } cut)
                World.Current.StartRoutine(cut.FadeOut());
        });
    }

    protected override void ApplyNumbers(WeaponUpgradeRecord record, GameSettings settings, float skill)
    {
        (DamageAmount, HeadDamageMultiplier) = (record.damage * skill, record.headDamageMultiplier);
        (UseRate, reach) = (record.firingRate, record.firingDistance);
    }

    private void Strike()
    {
        if (Character is not { } owner || Locomotion?.LookSource is not { } eyes)
            return;
        var from = eyes.LookPosition;
        var ahead = eyes.LookDirection(from);
        if (!TryReach(from, ahead, owner, out var hit))
            return;
        SurfaceEffects.Show(hit);
        if (hit.Object.GetInParents<Health>() is { } health)
            health.Damage(DamageAmount, HeadDamageMultiplier, hit.Point, ahead, impactForce, 1, 0, Get<WeaponSettings>()?.WeaponUpgradeRecord?.id ?? 0, owner, hit.Collider);
        else if (hit.Body is { IsKinematic: false } body)
            body.AddForceAt(ahead * impactForce, hit.Point, Push.Impulse);
    }

    /// <summary>What is straight ahead, or else the nearest living character beside it.</summary>
    private bool TryReach(Vector3 from, Vector3 ahead, SceneObject owner, out RayHit hit)
    {
        var hasAhead = Bullet.TryHit(from, ahead, owner, out hit, reach);
        if (hasAhead && hit.Object.GetInParents<Health>() is not null)
            return true;
        var wall = hasAhead ? hit.Distance : reach;
        var room = new RayHits();
        var near = room.Take(16);
        var count = Physics.SphereCastAll(from, width, ahead, near, wall, World.Content.LayerMask("Player", "Character"));
        foreach (var beside in near[..count])
        {
            if (beside.Object.Transform.IsBelow(owner.Transform) || beside.Object.GetInParents<Health>() is null)
                continue;
            hit = beside;
            return true;
        }
        return hasAhead;
    }
}
