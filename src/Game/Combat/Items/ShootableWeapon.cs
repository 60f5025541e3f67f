using System.Numerics;
using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Match;

namespace Sixfold.Game.Combat;

/// <summary>
/// A gun. Bullets go at once from the shooter's eye to what it looks at; the streak of light that is seen begins at the muzzle.
/// </summary>
public sealed partial class ShootableWeapon : UsableItem
{
    public FireMode fireMode = FireMode.FullAuto;

    /// <summary>Bullets of a burst.</summary>
    public int burstCount = 3;

    /// <summary>Seconds between two bursts.</summary>
    public float BurstDelay = 0.4f;

    /// <summary>Of one bullet.</summary>
    public float DamageAmount = 10;

    public float HeadDamageMultiplier = 1;

    /// <summary>Bullets of one shot.</summary>
    public int FireCount = 1;

    /// <summary>Metres; bullets fly further, but do nothing there.</summary>
    public float FiringDistance = float.MaxValue;

    public float FiringDistanceOnAim = float.MaxValue;

    /// <summary>How far a bullet strays from the hip, in 360ths of its way.</summary>
    public float Spread = 1;

    public int ClipSize = 30;

    /// <summary>Factor on the time that a reload takes.</summary>
    public float ReloadSpeedMultiplier = 1;

    /// <summary>Seconds of a reload, before that factor.</summary>
    public float reloadTime = 2.2f;

    /// <summary>Fires the player's bought bullets while he has any.</summary>
    public bool UsePremiumShot = true;

    /// <summary>How hard a hit pushes loose things.</summary>
    public float impactForce = 3;

    private readonly Recoil recoil = new();
    private int usesInBurst;
    private bool hasFirstClip;

    /// <summary>A bullet of this shot has hit the head already: several of them count as one hit.</summary>
    private bool hasHitHead;

    /// <summary>Rounds in the magazine.</summary>
    public int ClipRemaining { get; private set; }

    public override int ClipCount => ClipRemaining;

    public override bool IsUnfinished => fireMode == FireMode.Burst && usesInBurst > 0 && ClipRemaining > 0;

    /// <summary>There is room in the magazine and something to fill it with.</summary>
    public bool CanReload => ClipRemaining < ClipSize && Reserve > 0;

    /// <summary>Rounds beside the magazine; infinity when they never end.</summary>
    public float Reserve => Item.Inventory is { } inventory && ConsumableItemType is { } rounds ? inventory.GetCount(rounds) : 0;

    /// <summary>Not a single round is left, neither in the magazine nor beside it.</summary>
    public bool IsDry => ClipRemaining == 0 && !(Reserve > 0);

    /// <summary>Seconds from an empty magazine to a full one.</summary>
    public float ReloadDuration => Math.Max(0.1f, reloadTime * ReloadSpeedMultiplier);

    /// <summary>The rounds go in one by one.</summary>
    public bool LoadsSingly => IsShotgun;

    /// <summary>
    /// How far the next bullet may stray, in 360ths of its way. While aiming it goes exactly ahead, except for pellets, which always spread.
    /// </summary>
    public float CurrentSpread => IsAiming && !IsShotgun ? 0
        : Spread * (Locomotion?.GetAbility<Adrenaline>() is { IsActive: true, InfluenceOnSpread: true } ? 0.5f : 1);

    /// <summary>Metres, from the hip or while aiming, whichever the shooter does now.</summary>
    public float CurrentFiringDistance => IsAiming ? FiringDistanceOnAim : FiringDistance;

    protected override float TimeToNextUse => fireMode == FireMode.Burst && usesInBurst == 0 ? BurstDelay : UseRate;

    private bool IsAiming => Locomotion?.GetAbility<Aim>() is { IsActive: true };

    private bool IsShotgun => Item.weaponClass == WeaponClass.Shotgun;

    /// <summary>Not while reloading, unless the shells go in one by one.</summary>
    public override bool CanUse() => ClipRemaining > 0 && (IsShotgun || Locomotion?.GetAbility<Reload>() is not { IsActive: true });

    /// <summary>Puts rounds into the magazine, as many as fit and are there.</summary>
    public void FillClip(int most)
    {
        if (Item.Inventory is { } inventory && ConsumableItemType is { } rounds)
            ClipRemaining += inventory.TakeOut(rounds, Math.Min(most, ClipSize - ClipRemaining));
        TellClip();
    }

    /// <summary>A weapon comes loaded.</summary>
    internal void LoadFirstClip()
    {
        if (hasFirstClip)
            return;
        hasFirstClip = true;
        FillClip(ClipSize);
    }

    internal void EmptyClip() => (ClipRemaining, hasFirstClip, usesInBurst) = (0, false, 0);

    protected override void OnFrame()
    {
        base.OnFrame();
        recoil.Settle(Time.Delta);
        // Reload an empty gun by itself: bots have no key for it, and players needn't press one.
        if (ClipRemaining == 0 && CanReload && IsReady && Item.IsEquipped && IsControlledHere)
            Locomotion?.GetAbility<Reload>()?.Start();
    }

    protected override void UseOnce()
    {
        if (ClipRemaining <= 1 && Locomotion is { } shooter && Character?.Get<LocalPlayer>() is not null && IsControlledHere)
            shooter.GetAbility<EquipUnequip>()?.FallBackFrom(this);
        ClipRemaining--;
        usesInBurst = fireMode == FireMode.Burst && usesInBurst + 1 < burstCount ? usesInBurst + 1 : 0;
        TellClip();

        var isPremium = TakePremiumShot();
        Count(BattleTitleAction.Shot);
        hasHitHead = false;
        var hitPoints = new Vector3[FireCount];
        for (var i = 0; i < hitPoints.Length; i++)
            hitPoints[i] = FireBullet(isPremium);
        if (hasHitHead)
            Count(BattleTitleAction.Headshot);
        ShowFire(isPremium);
        KickBack();
        Item.Inventory?.ApplyRemoteHitscanFire(hitPoints, IsAiming, isPremium);
    }

    protected override void ApplyNumbers(WeaponUpgradeRecord record, GameSettings settings, float skill)
    {
        DamageAmount = record.damage * skill * settings.weapon_damage_multiplier;
        HeadDamageMultiplier = record.headDamageMultiplier * settings.weapon_damage_multiplier;
        FireCount = record.bulletsPerShot;
        FiringDistance = record.firingDistance * settings.weapon_range_multiplier;
        FiringDistanceOnAim = record.firingDistanceOnAim * settings.weapon_aim_range_multiplier;
        var rate = record.firingRate / settings.weapon_fire_rate_multiplier;
        if (fireMode == FireMode.Burst)
            BurstDelay = rate;
        else
            UseRate = rate;
        Spread = record.spread;
        recoil.Force = record.recoilForce;
        recoil.Seed = record.idWeapon;
        (ReloadSpeedMultiplier, ClipSize) = (record.reloadSpeedMultiplier, record.clipSize);
    }

    /// <summary>The player's bought bullets do double damage, a whole shot for one.</summary>
    private bool TakePremiumShot()
    {
        if (!UsePremiumShot || !IsLocalPlayers || RangeVisit.IsOpen || !UserDBManager.WasInited || UserDBManager.user.Current is not { DoubleDamageShots: > 0 } user)
            return false;
        user.DoubleDamageShots--;
        return true;
    }

    /// <returns>Where it ended; zero when it met nothing.</returns>
    private Vector3 FireBullet(bool isPremium)
    {
        if (Character is not { } shooter)
            return Vector3.Zero;
        var (from, direction) = Stray();
        if (!Bullet.TryHit(from, direction, shooter, out var hit))
            return Vector3.Zero;
        ShowTracer(hit.Point, isPremium);
        if (hit.Distance > CurrentFiringDistance)
            return hit.Point;
        Harm(hit, direction, shooter, isPremium);
        SurfaceEffects.Show(hit);
        return hit.Point;
    }

    private void Harm(in RayHit hit, Vector3 direction, SceneObject shooter, bool isPremium)
    {
        var amount = DamageAmount * (isPremium ? 2 : 1);
        if (hit.Object.GetInParents<Health>() is { } health)
        {
            if (health.IsAlive() && health.Get<UserInfoTraker>()?.IsTeamate(shooter.Get<UserInfoTraker>()?.GetTeam() ?? UserInfoTraker.NoTeam) is not true)
            {
                hasHitHead |= health.FindHitbox(hit.Collider, hit.Point, direction) is { _isHead: true };
                Count(BattleTitleAction.Damage, (int)DamageAmount);
            }
            health.Damage(amount, HeadDamageMultiplier, hit.Point, direction, impactForce, 1, 0, Get<WeaponSettings>()?.WeaponUpgradeRecord?.id ?? 0, shooter, hit.Collider);
        }
        else if (hit.Body is { IsKinematic: false } body)
        {
            body.AddForceAt(direction * impactForce, hit.Point, Push.Impulse);
        }
    }

    /// <summary>Counts towards the title that the local player may earn.</summary>
    private void Count(BattleTitleAction action, object? data = null)
    {
        if (IsLocalPlayers)
            BattleStatsWatcher.RecieveAction(action, data);
    }

    /// <summary>Where a bullet really goes.</summary>
    private (Vector3 From, Vector3 Direction) Stray()
    {
        var eyes = Locomotion?.LookSource;
        var from = eyes?.LookPosition ?? Transform.Position;
        var ahead = eyes?.LookDirection(from) ?? Transform.Forward;
        var spread = CurrentSpread;
        if (spread == 0)
            return (from, ahead);
        var aside = Vector3.Cross(ahead, MathF.Abs(ahead.Y) > 0.99f ? Vector3.UnitX : Vector3.UnitY);
        var turned = Vector3.Transform(Vector3.Normalize(aside), Quaternion.CreateFromAxisAngle(ahead, URandom.weapon.Range(0, MathF.Tau)));
        return (from, Vector3.Normalize(ahead + turned * URandom.weapon.Range(0, spread / 360)));
    }

    /// <summary>Listeners count the rounds, here and beside.</summary>
    private void TellClip()
    {
        if (Character is { } character && ConsumableItemType is { } rounds)
            NamedEvents.Execute(character, ItemEvents.UseConsumableItemType, Item, rounds, ClipRemaining);
    }
}
