using System.Numerics;
using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Online.Rooms;

namespace Sixfold.Game.Combat;

/// <summary>
/// Takes harm and dies. The client that notices a hit tells all others, and each lowers its own copy of the numbers: first the premium
/// shield, then the shield, then the health. Only the client that controls the character declares its death.
/// </summary>
public partial class Health : StateBehavior
{
    /// <summary>Nothing harms it.</summary>
    public bool Invincible;

    /// <summary>Seconds without harm after each respawn.</summary>
    public float TimeInvincibleAfterSpawn;

    public string HealthAttributeName = AttributeManager.Health;
    public string ShieldAttributeName = AttributeManager.Shield;
    public string PremiumShieldAttributeName = AttributeManager.PremiumShield;

    /// <summary>Parts of the body with factors of their own. Code that changes the body replaces them.</summary>
    public List<Hitbox> Hitboxes = [];

    /// <summary>Shown to the player who died; see <see cref="Combat.LocalPlayerDeathObject"/>.</summary>
    public SceneObject? LocalPlayerDeathObject;

    /// <summary>Effects at the body. One with an <see cref="Explosion"/> explodes.</summary>
    public List<SceneObject> SpawnedObjectsOnDeath = [];

    public List<SceneObject> DestroyedObjectsOnDeath = [];

    /// <summary>Name of the layer while dead: nothing aims at it. Blank keeps the layer.</summary>
    public string DeathLayer = "Ragdoll";

    public AudioClipSet TakeDamageAudioClipSet = new();
    public AudioClipSet TakeShieldDamageAudioClipSet = new();
    public AudioClipSet HealAudioClipSet = new();
    public AudioClipSet ShieldAudioClipSet = new();
    public AudioClipSet DeathAudioClipSet = new();

    /// <summary>Amount behind the shields, position, force, attacker.</summary>
    public GameEvent<float, Vector3, Vector3, SceneObject?> OnDamageEvent { get; } = new();

    public GameEvent<float> OnHealEvent { get; } = new();

    public GameEvent<float> OnTakeShieldEvent { get; } = new();

    /// <summary>Whether it was a head shot, the weapon upgrade, the attacker.</summary>
    public GameEvent<bool, int, SceneObject?> OnDeathEvent { get; } = new();

    private AttributeManager? attributes;

    /// <summary>
    /// Seconds by which the clients' timers may differ. Near the end of the protection the attacker's client decides whether a hit counts,
    /// or the clients would count different numbers from then on.
    /// </summary>
    private const float TimersApart = 0.5f;

    /// <summary>0 until the first respawn: the first life has no protection.</summary>
    private double spawnTime;

    /// <summary>
    /// The last hit that left no health. If the master leaves before declaring a bot's death, the next one declares it with this.
    /// </summary>
    private (int Weapon, SceneObject? Attacker, bool IsHeadShot, float Harm) mortalHit;

    /// <summary>On the clock of remote calls; null while the character lives.</summary>
    private double? deathTime;

    public Attribute? HealthAttribute => Find(HealthAttributeName);

    public Attribute? ShieldAttribute => Find(ShieldAttributeName);

    public Attribute? PremiumShieldAttribute => Find(PremiumShieldAttributeName);

    public float HealthValue => HealthAttribute?.Value ?? 0;

    public float ShieldValue => ShieldAttribute?.Value ?? 0;

    public float PremiumShieldValue => PremiumShieldAttribute?.Value ?? 0;

    public float MaxHealthValue => HealthAttribute?.MaxValue ?? 0;

    public float MaxShieldValue => ShieldAttribute?.MaxValue ?? 0;

    public float MaxPremiumShieldValue => PremiumShieldAttribute?.MaxValue ?? 0;

    /// <summary>Health and both shields together.</summary>
    public float Value => HealthValue + ShieldValue + PremiumShieldValue;

    public float MaxValue => MaxHealthValue + MaxShieldValue + MaxPremiumShieldValue;

    /// <summary>Under the protection that follows a respawn.</summary>
    public bool IsTimerInvincible => ProtectionLeft > 0;

    /// <summary>Seconds of the protection that are left.</summary>
    private float ProtectionLeft => spawnTime > 0 ? TimeInvincibleAfterSpawn - Time.Since(spawnTime) : 0;

    /// <summary>Seconds from the death to the remote call that runs now; null while the character lives.</summary>
    internal double? TimeSinceDeath => Network.Client.CallTime - deathTime;

    /// <summary>False between the death and the next life.</summary>
    public virtual bool IsAlive() => HealthAttribute is { Left: > 0 } || ShieldAttribute is { Left: > 0 } || PremiumShieldAttribute is { Left: > 0 };

    /// <summary>Harm without an attacker or a place.</summary>
    public void Damage(float amount) => Damage(amount, 1, Transform.Position, Vector3.Zero, 1, 0, 0, 0, null, null);

    public void Damage(float amount, Vector3 position, Vector3 direction, float forceMagnitude) =>
        Damage(amount, 1, position, direction, forceMagnitude, 1, 0, 0, null, null);

    public void Damage(float amount, Vector3 position, Vector3 direction, float forceMagnitude, float radius) =>
        Damage(amount, 1, position, direction, forceMagnitude, 1, radius, 0, null, null);

    public void Damage(float amount, Vector3 position, Vector3 direction, float forceMagnitude, SceneObject? attacker) =>
        Damage(amount, 1, position, direction, forceMagnitude, 1, 0, 0, attacker, null);

    public void Damage(float amount, Vector3 position, Vector3 direction, float forceMagnitude, int frames, float radius, int idWeaponUpgrade, SceneObject? attacker) =>
        Damage(amount, 1, position, direction, forceMagnitude, frames, radius, idWeaponUpgrade, attacker, null);

    /// <summary>Harms the character on every client. Call it on the client that noticed the hit.</summary>
    /// <param name="amount">Before the factors of the head and of the part that is hit.</param>
    /// <param name="headDamageMultiplier">The weapon's factor for a head shot.</param>
    /// <param name="positionDamage">Where it was hit.</param>
    /// <param name="direction">The shot's direction; zero when there is none.</param>
    /// <param name="forceMagnitude">Has no effect: bodies fall by their animations.</param>
    /// <param name="frames">Has no effect either.</param>
    /// <param name="radius">Above 0 for an explosion, which hits no single part.</param>
    /// <param name="idWeaponUpgrade">0 when no weapon did it.</param>
    /// <param name="attacker">The character who did it; null when there is none.</param>
    /// <param name="hitCollider">What was hit.</param>
    public virtual void Damage(float amount, float headDamageMultiplier, Vector3 positionDamage, Vector3 direction, float forceMagnitude, int frames,
        float radius, int idWeaponUpgrade, SceneObject? attacker, Collider? hitCollider)
    {
        if (IsTimerInvincible)
            return;
        var hitbox = radius == 0 && direction != Vector3.Zero && hitCollider is not null ? FindHitbox(hitCollider, positionDamage, direction) : null;
        var isHeadShot = hitbox is { _isHead: true };
        if (hitbox is not null)
            amount *= (isHeadShot ? headDamageMultiplier : 1) * hitbox.DamageMultiplier;
        var attackerId = (attacker ?? Owner).Get<PhotonView>()?.ViewID ?? 0;
        if (View?.Call(nameof(DamageRPC), CallTarget.All, amount, isHeadShot, idWeaponUpgrade, attackerId) is not true)
            TakeDamage(amount, isHeadShot, idWeaponUpgrade, attacker ?? Owner);
    }

    /// <summary>What is hit there. A hit on the hull around the body counts for the part behind it.</summary>
    /// <returns>Null for a body without parts.</returns>
    public Hitbox? FindHitbox(Collider hit, Vector3 position, Vector3 direction)
    {
        if (Hitboxes.Count == 0)
            return null;
        if (Hitboxes.Find(box => box.Collider == hit) is { } known)
            return known._isHead ? known : FindHeadBehind(position, direction) ?? known;
        var depth = hit switch { CapsuleCollider capsule => capsule.Radius, SphereCollider ball => ball.Radius, _ => 0.2f };
        var room = new RayHits();
        var behind = room.Take(10);
        var count = Physics.RayCastAll(position, direction, behind, depth);
        foreach (var next in behind[..count])
            if (Hitboxes.Find(box => box.Collider == next.Collider) is { } part)
                return part;
        return null;
    }

    /// <summary>
    /// Hulls are plain, and that of a chest covers the head from behind when its owner bends. There the head is hit if it is seen. From the front
    /// the chest keeps the chin that it covers.
    /// </summary>
    private Hitbox? FindHeadBehind(Vector3 position, Vector3 direction)
    {
        var way = Vector3.Normalize(direction);
        return Vector3.Dot(way, Transform.Forward) > -0.5f && Hitboxes.Find(static box => box._isHead) is { Collider: SphereCollider ball } head
            && Vector3.Cross(ball.Transform.Position - position, way).Length() < ball.Radius && ball.Get<BonePlace>()?.IsSeen(position, way) is true ? head : null;
    }

    /// <summary>Takes all health and shields, without a weapon.</summary>
    public void ImmediateDeath() => ImmediateDeath(Transform.Position, Vector3.Zero, 1);

    public void ImmediateDeath(Vector3 position, Vector3 direction, float forceMagnitude) => Damage(Value, position, direction, forceMagnitude);

    /// <summary>Declares the death on every client. Only works on the client that controls the character.</summary>
    public virtual void Die(Vector3 position, Vector3 force, int idWeaponUpgrade, SceneObject? attacker, bool isHeadShot)
    {
        if (!IsControlledHere || !Owner.IsActive)
            return;
        if (View?.Call(nameof(DieRPC), CallTarget.All, position, force, idWeaponUpgrade, attacker?.Get<PhotonView>()?.ViewID ?? 0, isHeadShot) is not true)
            PlayDeath(position, force, idWeaponUpgrade, attacker, isHeadShot);
    }

    /// <summary>Gives health back. Only works on the client that controls the character, and not for a dead one.</summary>
    public virtual void Heal(float amount)
    {
        // Others may know of more hits already. If they gave more than what is missing here, they would count another number from then on.
        Give(Math.Min(amount, MaxHealthValue - HealthValue), nameof(HealRPC), TakeHealth);
    }

    /// <inheritdoc cref="Heal"/>
    public virtual void TakeShield(float amount) => Give(amount, nameof(TakeShieldRPC), TakeShieldValue);

    /// <inheritdoc cref="Heal"/>
    public virtual void TakePremiumShield(float amount) => Give(amount, nameof(TakePremiumShieldRPC), TakePremiumShieldValue);

    /// <summary>Begins the next life.</summary>
    public virtual void OnRespawn()
    {
        foreach (var attribute in attributes?.Attributes ?? [])
            attribute.ResetValue();
        RestoreLayers();
        Owner.SetActive(true);
        spawnTime = Time.Now;
        deathTime = null;
    }

    public override void OnMasterSwitched(Player newMaster)
    {
        if (IsControlledHere && HealthAttribute is not null && !IsAlive() && !IsDeclaredDead)
            Die(Vector3.Zero, Vector3.Zero, mortalHit.Weapon, mortalHit.Attacker.Exists() ? mortalHit.Attacker : null, mortalHit.IsHeadShot);
    }

    public override void PoolStart()
    {
        base.PoolStart();
        if (!IsControlledHere)
            View!.Call(nameof(GetDeathRPC), CallTarget.Others);
    }

    public override void PoolDispose()
    {
        RestoreLayers();
        (spawnTime, mortalHit, deathTime) = (0, default, null);
        (lastOwnHit, lastVictim, doubtEnd) = (0, null, 0);
        lateShots.Clear();
        base.PoolDispose();
    }

    protected override void OnAppInitialized()
    {
        base.OnAppInitialized();
        attributes = Get<AttributeManager>();
        Hear(Owner, CharacterEvents.Respawn, OnRespawn);
    }

    private Attribute? Find(string name) => (attributes ??= Get<AttributeManager>())?.GetAttribute(name);

    private void Give(float amount, string call, Action<float> take)
    {
        if (amount > 0 && IsControlledHere && IsAlive() && View?.Call(call, CallTarget.All, amount) is not true)
            take(amount);
    }
}
