using System.Numerics;
using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Match;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Combat;

/// <summary>The health of a fighter. Team mates do no harm, falls do, and the player who defeats the fighter earns a badge.</summary>
public sealed class CharacterHealth : Health
{
    public bool ApplyFallDamage = true;

    /// <summary>Metres; a lower fall does nothing.</summary>
    public float MinFallDamageHeight = 3;

    public float MinFallDamage = 1;
    public float MaxFallDamage = 50;

    /// <summary>Metres; a fall from this height or more kills.</summary>
    public float DeathHeight = 20;

    /// <summary>The share of the harm over the share of the height.</summary>
    public Curve DamageCurve = Curve.Linear;

    public override void Damage(float amount, float headDamageMultiplier, Vector3 positionDamage, Vector3 direction, float forceMagnitude, int frames,
        float radius, int idWeaponUpgrade, SceneObject? attacker, Collider? hitCollider)
    {
        var team = Get<UserInfoTraker>()?.GetTeam() ?? UserInfoTraker.NoTeam;
        if (attacker?.Get<UserInfoTraker>() is { } other && other.IsTeamate(team))
            return;
        base.Damage(amount, headDamageMultiplier, positionDamage, direction, forceMagnitude, frames, radius, idWeaponUpgrade, attacker, hitCollider);
    }

    public override void OnRespawn()
    {
        base.OnRespawn();
        TakeBoughtShield();
    }

    public override void PoolStart()
    {
        base.PoolStart();
        TakeBoughtShield();
    }

    protected override void OnAppInitialized()
    {
        base.OnAppInitialized();
        Hear(Owner, CharacterEvents.Land, OnCharacterLand);
        // Zombies have a voice of their own.
        if (!is_pool_execute)
            return;
        var sounds = GameSoundsData.Instance;
        TakeDamageAudioClipSet = new AudioClipSet(sounds.ReceiveFleshDamage);
        TakeShieldDamageAudioClipSet = new AudioClipSet(sounds.ReceiveArmourDamage);
        HealAudioClipSet = new AudioClipSet(sounds.HealEvent);
        ShieldAudioClipSet = new AudioClipSet(sounds.TakeShieldEvent);
        DeathAudioClipSet = new AudioClipSet(sounds.PlayerDeath);
    }

    protected override void OnDied(int idWeaponUpgrade, SceneObject? attacker, bool isHeadShot)
    {
        if (attacker.Exists() && attacker != Owner && attacker.Get<UserInfoTraker>()?.PlayerGameInfo is { } info)
            GiveBadges(attacker, info, idWeaponUpgrade, isHeadShot);
    }

    /// <summary>Runs before the match books the kill, so the record's count doesn't include it yet.</summary>
    private static void GiveBadges(SceneObject attacker, PlayerGameInfo info, int idWeaponUpgrade, bool isHeadShot)
    {
        var level = DBManager.weaponUpgradeTable.GetRecordById<WeaponUpgradeRecord>(idWeaponUpgrade);
        switch (info.perLifeKillCount)
        {
            case 0:
                // A headshot is announced as one, but counts as the first kill of a life like any other.
                info.AddBadgeCountOfKills(PlayerPlayingEvent.Kill);
                Tell(isHeadShot ? PlayerPlayingEvent.Headshot : PlayerPlayingEvent.Kill);
                break;
            case 1:
                Give(PlayerPlayingEvent.DoubleKill);
                break;
            case 2:
                Give(PlayerPlayingEvent.TripleKill);
                break;
            case 3:
                Give(PlayerPlayingEvent.QuadKill);
                break;
            default:
                Give(PlayerPlayingEvent.Rampage);
                break;
        }
        switch (level?.weaponRecord?.WeaponClass)
        {
            case WeaponClass.Knife:
                Give(PlayerPlayingEvent.KnifeKill);
                break;
            case WeaponClass.Grenade:
                Give(PlayerPlayingEvent.GrenadeKill);
                break;
        }

        void Give(PlayerPlayingEvent badge)
        {
            info.AddBadgeCountOfKills(badge);
            Tell(badge);
        }

        void Tell(PlayerPlayingEvent badge) => NamedEvents.Execute(attacker, CharacterEvents.PlayerPlaying, badge, level);
    }

    /// <summary>The armour booster's, at the start of each life.</summary>
    private void TakeBoughtShield()
    {
        if (View is { IsOwnedByLocalPlayer: true } && UserDBManager.WasInited && UserDBManager.user.Current.IsDoubleArmorActive())
            TakePremiumShield(MaxPremiumShieldValue);
    }

    private void OnCharacterLand(float fallHeight)
    {
        if (!ApplyFallDamage || !IsControlledHere || fallHeight < MinFallDamageHeight)
            return;
        var share = (fallHeight - MinFallDamageHeight) / (DeathHeight - MinFallDamageHeight);
        var amount = share < 1 ? MinFallDamage + DamageCurve.Evaluate(share) * (MaxFallDamage - MinFallDamage) : float.PositiveInfinity;
        Damage(amount, 1, Transform.Position, Vector3.Zero, 0, 1, 0, 0, Owner, null);
    }
}
