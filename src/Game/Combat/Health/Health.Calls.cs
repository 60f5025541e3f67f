using System.Numerics;
using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Online.Rooms;

namespace Sixfold.Game.Combat;

/// <summary>What each client does with the news of hits, deaths and help.</summary>
public partial class Health
{
    private readonly List<(SceneObject Thing, int Layer)> layersInLife = [];

    /// <summary>
    /// Harm beyond the last of the character's health. A medkit used before the hit may only become known here afterwards. Then this much
    /// of it is used up.
    /// </summary>
    internal float Excess { get; private set; }

    [RemoteCall(FromAnyone = true, MostASecond = 0)]
    private void DamageRPC(float amount, bool isHeadShot, int idWeaponUpgrade, int attackerViewId, Player sender)
    {
        attributes?.NoteHit();
        var attacker = FindAttacker(attackerViewId, sender);
        if (!sender.IsLocal && attacker != Owner)
            amount = HitRules.Limit(this, attacker, amount, isHeadShot, idWeaponUpgrade);
        if (sender.IsLocal && IsAlive())
            lastOwnHit = Network.Client.CallsMade;
        // Who controls both knows best which of them fell first.
        var shooter = sender.IsLocal || sender == View?.RoomView?.Controller || HitRules.IsGrenade(idWeaponUpgrade) ? null : attacker?.Get<Health>();
        if (shooter?.Withholds(Hit) is not true)
            Hit();

        void Hit()
        {
            if (sender.IsLocal || ProtectionLeft <= TimersApart)
                TakeDamage(amount, isHeadShot, idWeaponUpgrade, attacker);
        }
    }

    [RemoteCall]
    private void DieRPC(Vector3 position, Vector3 force, int idWeaponUpgrade, int attackerViewId, bool isHeadShot) =>
        PlayDeath(position, force, idWeaponUpgrade, Network.FindView(attackerViewId)?.Owner, isHeadShot);

    /// <summary>Asked by a client that has joined late.</summary>
    [RemoteCall(FromAnyone = true)]
    private void GetDeathRPC(Player sender)
    {
        if (IsControlledHere && IsDeclaredDead)
            View!.Call(nameof(LieDownRPC), sender);
    }

    [RemoteCall]
    private void LieDownRPC()
    {
        if (!IsDeclaredDead)
            LieDown(Vector3.Zero, Vector3.Zero, 0, null, isHeadShot: false);
    }

    [RemoteCall]
    private void HealRPC(float amount) => TakeHealth(amount);

    [RemoteCall]
    private void TakeShieldRPC(float amount) => TakeShieldValue(amount);

    [RemoteCall]
    private void TakePremiumShieldRPC(float amount) => TakePremiumShieldValue(amount);

    /// <summary>Takes the amount from the shields first, then from the health.</summary>
    protected void TakeDamage(float amount, bool isHeadShot, int idWeaponUpgrade, SceneObject? attacker)
    {
        if (Invincible || !(amount > 0))
            return;
        if (!IsAlive())
        {
            Excess += amount;
            return;
        }
        Excess = 0;
        var harm = 0f;
        var isShieldHit = Absorb(PremiumShieldAttribute, ref amount, isHeadShot, attacker) | Absorb(ShieldAttribute, ref amount, isHeadShot, attacker);
        if (amount > 0 && HealthAttribute is { Left: > 0 } health)
        {
            harm = Math.Min(amount, health.Left);
            Excess = amount - harm;
            health.Value -= harm;
            NamedEvents.Execute(Owner, CharacterEvents.HealthDamage, amount, Vector3.Zero, Vector3.Zero, attacker);
            TellAttacker(attacker, amount, hitShield: false, isHeadShot);
            isShieldHit = false;
        }
        NamedEvents.Execute(Owner, CharacterEvents.Damage, amount, Vector3.Zero, Vector3.Zero, attacker);
        if (isHeadShot)
            NamedEvents.Execute(Owner, CharacterEvents.HeadDamage, amount, Vector3.Zero, Vector3.Zero, attacker);
        OnDamageEvent.Invoke(amount, Vector3.Zero, Vector3.Zero, attacker);
        if (IsAlive())
        {
            (isShieldHit ? TakeShieldDamageAudioClipSet : TakeDamageAudioClipSet).Play(Owner);
            return;
        }
        (mortalHit, doubtEnd) = ((idWeaponUpgrade, attacker, isHeadShot, harm), 0);
        attacker?.Get<Health>()?.lastVictim = this;
        if (!IsControlledHere)
            NamedEvents.Execute(Owner, CharacterEvents.LastHit, attacker);
        else if (attacker?.Get<PhotonView>() is { IsMine: false })
            TakeBackLateShots();
        Die(Vector3.Zero, Vector3.Zero, idWeaponUpgrade, attacker, isHeadShot);
    }

    /// <summary>Called on every client, once for each death.</summary>
    protected virtual void OnDied(int idWeaponUpgrade, SceneObject? attacker, bool isHeadShot) { }

    /// <summary>Ignores a death that was declared already.</summary>
    private void PlayDeath(Vector3 position, Vector3 force, int idWeaponUpgrade, SceneObject? attacker, bool isHeadShot)
    {
        if (IsDeclaredDead)
            return;
        deathTime = Network.Client.CallTime;
        if (View is { IsOwnedByLocalPlayer: true } && LocalPlayerDeathObject is not null)
        {
            Armour.Wear();
            ObjectPool.Take(LocalPlayerDeathObject, Transform.Position, Transform.Rotation).Get<LocalPlayerDeathObject>()
                ?.StartDeath(Owner, attacker == Owner ? null : attacker, isHeadShot, idWeaponUpgrade);
        }
        foreach (var template in SpawnedObjectsOnDeath)
            EffectSpawner.Play(template, Transform.Position, Transform.Rotation)?.Get<Explosion>()?.Explode(Owner);
        foreach (var thing in DestroyedObjectsOnDeath)
            ObjectPool.Return(thing);
        DeathAudioClipSet.Play(Owner);
        LieDown(position, force, idWeaponUpgrade, attacker, isHeadShot);
        OnDeathEvent.Invoke(isHeadShot, idWeaponUpgrade, attacker);
        OnDied(idWeaponUpgrade, attacker, isHeadShot);
    }

    /// <summary>
    /// Puts the character into the state of being dead, without the sounds and effects of dying. A client that joins late needs only this.
    /// </summary>
    private void LieDown(Vector3 position, Vector3 force, int idWeaponUpgrade, SceneObject? attacker, bool isHeadShot)
    {
        if (World.Content.LayerOf(DeathLayer) is { } deathLayer)
            MoveToDeathLayer(deathLayer);
        foreach (var attribute in (ReadOnlySpan<Attribute?>)[PremiumShieldAttribute, ShieldAttribute, HealthAttribute])
        {
            attribute?.CancelAutoUpdate();
            attribute?.Value = attribute.MinValue;
        }
        lateShots.Clear();
        NamedEvents.Execute(Owner, CharacterEvents.DeathExtended, position, force, isHeadShot, idWeaponUpgrade, attacker);
        NamedEvents.Execute(Owner, CharacterEvents.Death, position, force, attacker);
    }

    private bool Absorb(Attribute? shield, ref float amount, bool isHeadShot, SceneObject? attacker)
    {
        if (shield is not { Left: > 0 } || amount <= 0)
            return false;
        var absorbed = Math.Min(amount, shield.Left);
        shield.Value -= absorbed;
        amount -= absorbed;
        NamedEvents.Execute(Owner, CharacterEvents.ShieldDamage, amount, Vector3.Zero, Vector3.Zero, attacker);
        TellAttacker(attacker, absorbed, hitShield: true, isHeadShot);
        return true;
    }

    private void TellAttacker(SceneObject? attacker, float amount, bool hitShield, bool isHeadShot)
    {
        if (attacker.Exists())
            NamedEvents.Execute(attacker, CharacterEvents.DealDamage, amount, hitShield, isHeadShot, Owner);
    }

    private void TakeHealth(float amount)
    {
        var late = IsAlive() ? 0 : Math.Min(amount, Excess);
        Excess -= late;
        Fill(HealthAttribute, amount - late, HealAudioClipSet, CharacterEvents.HealthHeal, OnHealEvent);
        if (IsAlive())
            SettleLateShots();
    }

    private void TakeShieldValue(float amount) => Fill(ShieldAttribute, amount, ShieldAudioClipSet, CharacterEvents.TakeShield, OnTakeShieldEvent);

    private void TakePremiumShieldValue(float amount) =>
        Fill(PremiumShieldAttribute, amount, ShieldAudioClipSet, CharacterEvents.TakePremiumShield, OnTakeShieldEvent);

    private void Fill(Attribute? attribute, float amount, AudioClipSet sound, NamedEvent<Action<float>> news, GameEvent<float> bound)
    {
        // Even when it is full here it may not be on the other clients, so the numbers are sent again in any case.
        attributes?.TellOnceQuiet();
        if (attribute is null || !(amount > 0) || attribute.Value >= attribute.MaxValue)
            return;
        attribute.Value = Math.Min(attribute.MaxValue, attribute.Value + amount);
        sound.Play(Owner);
        NamedEvents.Execute(Owner, news, amount);
        bound.Invoke(amount);
    }

    private void MoveToDeathLayer(int layer)
    {
        RememberAndMove(Owner);
        foreach (var collider in Owner.GetAllInChildren<Collider>(evenInactive: true))
            RememberAndMove(collider.Owner);

        void RememberAndMove(SceneObject thing)
        {
            if (thing.Layer == layer)
                return;
            layersInLife.Add((thing, thing.Layer));
            thing.Layer = layer;
        }
    }

    private void RestoreLayers()
    {
        foreach (var (thing, layer) in layersInLife)
            if (thing.Exists())
                thing.Layer = layer;
        layersInLife.Clear();
    }

    /// <summary>The controlling client has declared the death, and all clients have heard of it or are about to.</summary>
    private bool IsDeclaredDead => Owner.Layer == World.Content.LayerOf(DeathLayer);

    private static SceneObject? FindAttacker(int viewId, Player sender) =>
        Network.FindView(viewId) is { } view && view.RoomView?.Controller == sender ? view.Owner : null;
}
