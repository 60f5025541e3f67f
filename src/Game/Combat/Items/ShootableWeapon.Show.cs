using System.Collections;
using System.Numerics;
using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Combat;

/// <summary>How a gun looks and sounds, to the shooter and to all others.</summary>
public sealed partial class ShootableWeapon
{
    /// <summary>
    /// Metres before the end of another's shot from which on this client looks for what it hit. On the whole way it could meet the corner that he
    /// fired past, as here he may still stand behind it. It must begin before the colliders around its end, which are wider than what is seen.
    /// </summary>
    private const float SeenWay = 3;

    /// <summary>Seen by others.</summary>
    public SceneObject? muzzleFlash;

    /// <summary>Seen by the shooter from the hip.</summary>
    public SceneObject? ownMuzzleFlash;

    /// <summary>Seen by the shooter while aiming.</summary>
    public SceneObject? aimedMuzzleFlash;

    /// <summary>These three are of a bought bullet.</summary>
    public SceneObject? premiumMuzzleFlash;

    public SceneObject? ownPremiumMuzzleFlash;
    public SceneObject? aimedPremiumMuzzleFlash;

    public SceneObject? tracer;
    public SceneObject? premiumTracer;
    public SceneObject? shell;
    public AudioClipSet ReloadShutterOnAudioClipSet = new();
    public AudioClipSet ReloadDetachClipAudioClipSet = new();
    public AudioClipSet ReloadAttachClipAudioClipSet = new();
    public AudioClipSet ReloadShutterOffAudioClipSet = new();
    public AudioClipSet AimOnAudioClipSet = new();
    public AudioClipSet AimOffAudioClipSet = new();

    private Routine? reloading;

    /// <summary>What each shot throws the gun back and up by, in metres and degrees a second.</summary>
    private (float Back, float Up) Blow => Item.weaponClass switch
    {
        WeaponClass.Pistol => (1.1f, 140),
        WeaponClass.Shotgun => (3.2f, 330),
        WeaponClass.SniperRifle => (2.8f, 260),
        WeaponClass.AssaultRifle => (0.7f, 40),
        _ => (0.45f, 24),
    };

    private ShootableWeaponProperties? Places => Item.VisibleObject?.Get<ShootableWeaponProperties>();

    /// <summary>Shows another client's shot, without any harm.</summary>
    internal void ShowRemoteFire(Vector3[] hitPoints, bool aiming, bool premium)
    {
        UseEvent.Invoke();
        if (LoadsSingly)
            StopShowingReload();
        if (Locomotion?.LookSource?.LookPosition is { } eyes)
            foreach (var point in hitPoints.AsSpan(0, Math.Min(hitPoints.Length, FireCount)))
                if (point != Vector3.Zero)
                {
                    ShowTracer(point, premium);
                    ShowRemoteHit(eyes, point, aiming ? FiringDistanceOnAim : FiringDistance);
                }
        ShowFire(premium);
    }

    internal override void ShowRemote(HandSign sign)
    {
        base.ShowRemote(sign);
        if (sign == HandSign.Reload)
            ShowReload();
        else if (sign == HandSign.ReloadEnd)
            StopShowingReload();
    }

    /// <summary>Hands and body reload, and the weapon is heard at the moments of it.</summary>
    internal void ShowReload()
    {
        StopShowingReload();
        var hands = Character?.Get<AnimatorMonitor>();
        if (LoadsSingly)
            hands?.LoadShells(ReloadDuration / ClipSize);
        hands?.Reload(reloadTime / ReloadDuration);
        Item.VisibleObject?.Get<GunParts>()?.Reload(ReloadDuration, LoadsSingly ? ClipSize : 0);
        reloading = StartRoutine(LoadsSingly ? PlayShells() : PlayReload());
    }

    internal void StopShowingReload()
    {
        reloading?.Stop();
        reloading = null;
        Item.VisibleObject?.Get<GunParts>()?.StopReload();
        Character?.Get<AnimatorMonitor>()?.StopReload();
    }

    /// <summary>The moments lie where the movement of the hands has them.</summary>
    private IEnumerator PlayReload()
    {
        (float Share, NamedEvent<Action> Event, AudioClipSet Sound)[] moments =
        [
            (ReloadMoments.ShutterOn, ItemEvents.ReloadShutterOn, ReloadShutterOnAudioClipSet),
            (ReloadMoments.DetachClip, ItemEvents.ReloadDetachClip, ReloadDetachClipAudioClipSet),
            (ReloadMoments.AttachClip, ItemEvents.ReloadAttachClip, ReloadAttachClipAudioClipSet),
            (ReloadMoments.ShutterOff, ItemEvents.ReloadShutterOff, ReloadShutterOffAudioClipSet),
        ];
        var passed = 0f;
        foreach (var moment in moments)
        {
            yield return Wait.Seconds((moment.Share - passed) * ReloadDuration);
            passed = moment.Share;
            if (Character is not { } owner)
                yield break;
            moment.Sound.Play(owner);
            NamedEvents.Execute(owner, moment.Event);
        }
    }

    /// <summary>Each shell is heard, and the pump at last.</summary>
    private IEnumerator PlayShells()
    {
        var each = ReloadDuration / ClipSize;
        yield return Wait.Seconds(each * GunParts.ShellIsIn);
        for (var i = 0; i < ClipSize && Character is { } owner; i++)
        {
            ReloadAttachClipAudioClipSet.Play(owner);
            NamedEvents.Execute(owner, ItemEvents.ReloadAttachClip);
            yield return Wait.Seconds(each);
        }
        StopShowingReload();
    }

    protected override SceneObject GetSoundPlace(SceneObject owner) => owner.Get<Inventory>()?.shots ?? owner;

    protected override void ApplySounds(in WeaponSounds sounds)
    {
        base.ApplySounds(sounds);
        Set(ref ReloadShutterOnAudioClipSet, sounds.ShutterOn);
        Set(ref ReloadDetachClipAudioClipSet, sounds.DetachClip);
        Set(ref ReloadAttachClipAudioClipSet, sounds.AttachClip);
        Set(ref ReloadShutterOffAudioClipSet, sounds.ShutterOff);
        Set(ref AimOnAudioClipSet, sounds.AimOn);
        Set(ref AimOffAudioClipSet, sounds.AimOff);

        static void Set(ref AudioClipSet set, AudioClip? clip)
        {
            if (clip is not null)
                set = new AudioClipSet(clip);
        }
    }

    /// <param name="eyes">The shooter's, as the bullet went: his muzzle may be in a wall, or below the edge that he looks over.</param>
    /// <param name="point">Where the shot ended.</param>
    /// <param name="reach">Metres; beyond it nothing is hit.</param>
    private void ShowRemoteHit(Vector3 eyes, Vector3 point, float reach)
    {
        var distance = Vector3.Distance(eyes, point);
        if (!(distance > 0.01f && distance <= reach))
            return;
        var way = (point - eyes) / distance;
        var seen = Math.Min(distance, SeenWay);
        if (Bullet.TryHit(point - way * seen, way, Character, out var hit, seen + 0.5f))
            SurfaceEffects.Show(hit);
    }

    private void ShowFire(bool isPremium)
    {
        ShowUse();
        if (Places is not { } places)
            return;
        PlayAt(places.MuzzleFlashLocation, FlashOf(isPremium), 0.12f);
        PlayAt(places.ShellEjectLocation, shell, 1.5f);
        places.MuzzleFlashLocation?.GetInParents<GunParts>()?.Fire(isLast: IsControlledHere && ClipRemaining == 0);
    }

    private SceneObject? FlashOf(bool isPremium)
    {
        var (others, own, aimed) = isPremium ? (premiumMuzzleFlash, ownPremiumMuzzleFlash, aimedPremiumMuzzleFlash) : (muzzleFlash, ownMuzzleFlash, aimedMuzzleFlash);
        return Locomotion is not { FirstPersonPerspective: true } ? others : IsAiming ? aimed : own;
    }

    private static void PlayAt(SceneObject? place, SceneObject? template, float seconds)
    {
        if (place is null)
            return;
        var effect = EffectSpawner.Play(template, place.Transform.Position, place.Transform.Rotation, seconds, place.Transform);
        effect?.MoveToLayer(place.Layer);
    }

    private void ShowTracer(Vector3 end, bool isPremium)
    {
        if (Places?.FirePointLocation is { } muzzle)
            Tracer.Show(isPremium ? premiumTracer ?? tracer : tracer, muzzle.Transform.Position, end);
    }

    /// <summary>The first shot after a pause leaves the view where it is.</summary>
    private void KickBack()
    {
        if (Character is not { } shooter)
            return;
        var (kick, strength) = recoil.Next();
        var (back, up) = Blow;
        // While aiming the kick is smaller, so that the player sees the target between two shots.
        if (IsAiming)
            up *= 0.3f;
        NamedEvents.Execute(shooter, CharacterEvents.AddSecondaryForce,
            new Vector3(URandom.visual.Range(-0.12f, 0.12f) * strength, 0, back),
            new Vector3(up, URandom.visual.Range(-0.4f, 0.4f) * up * strength, URandom.visual.Range(-70, 70) * strength * (IsAiming ? 0.4f : 1)));
        NamedEvents.Execute(shooter, CharacterEvents.AddSecondaryCameraForce, kick, IsAiming ? 0.35f : 0.5f);
    }
}
