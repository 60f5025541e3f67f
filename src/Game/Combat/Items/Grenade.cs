using System.Numerics;
using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Combat;

/// <summary>
/// A grenade that flies, bounces and explodes: when its time is up, or at once where it hits an enemy. Only the client that threw it
/// decides and harms; the others see it fly and burst.
/// </summary>
public sealed class Grenade : DIPhotonBehaviour, IContactListener
{
    /// <summary>Seconds that the other clients show its flight later than they hear of its explosion.</summary>
    private const float OthersDelay = 0.06f;

    /// <summary>Where the model goes.</summary>
    public SceneObject? look;

    /// <summary>An effect with an <see cref="Explosion"/>.</summary>
    public SceneObject? explosion;

    public AudioClipSet bounceSound = new();

    /// <summary>Seconds until the trail begins. Close to the thrower's eye it would look like a plank.</summary>
    private const float TrailDelay = 0.2f;

    /// <summary>How hard it pushes.</summary>
    public float impactForce = 8;

    private (float Damage, float Radius, int WeaponUpgrade) power;
    private SceneObject? thrower;
    private double burstTime = double.PositiveInfinity;
    private double lastBounce;

    /// <summary>Where it was during the last <see cref="OthersDelay"/>, the oldest first.</summary>
    private readonly Queue<(double Time, Vector3 Place)> way = new();

    public void Throw(Vector3 velocity, GrenadeItem item, SceneObject thrower)
    {
        this.thrower = thrower;
        power = (item.DamageAmount, item.radius, item.Get<WeaponSettings>()?.WeaponUpgradeRecord?.id ?? 0);
        burstTime = Time.Now + item.fuse;
        if (Get<RigidBody>() is not { } body)
            return;
        body.Velocity = velocity;
        body.AngularVelocity = new Vector3(-500, 120, 60);
    }

    public void OnContact(in Contact contact)
    {
        if (Time.Since(lastBounce) > 0.15f)
            bounceSound.Play(Owner);
        lastBounce = Time.Now;
        if (thrower is null || contact.Object.GetInParents<UserInfoTraker>() is not { } hit || hit.Owner == thrower)
            return;
        if (!hit.IsTeamate(thrower.Get<UserInfoTraker>()?.GetTeam() ?? UserInfoTraker.NoTeam))
            Burst();
    }

    protected override void OnAppInitialized()
    {
        base.OnAppInitialized();
        if (View is { IsMine: false, RoomView.Controller: { } other })
            ManagerFX.Instance.Expect(other);
        if (Get<Trail>() is { } trail)
            CallLater(() => trail.isDrawing = true, TrailDelay);
        // Every client puts on the model of the thrower's weapon.
        if (look is null || View?.InstantiationData is not [int weapon, ..])
            return;
        if (DBManager.weaponUpgradeTable.GetRecordById<WeaponUpgradeRecord>(weapon)?.weaponRecord is { } record)
            ItemTemplates.ModelOf(record)?.Copy(look.Transform);
    }

    protected override void OnFrame()
    {
        if (thrower is null)
            return;
        while (way.TryPeek(out var old) && Time.Since(old.Time) > OthersDelay)
            way.Dequeue();
        way.Enqueue((Time.Now, Transform.Position));
        // In a stall it neither flies on, nor could anybody run from it.
        burstTime += Math.Max(0, Time.Delta - World.Clock.LongestCatchUp);
        if (Time.Now >= burstTime)
            Burst();
    }

    private void Burst()
    {
        if (double.IsPositiveInfinity(burstTime))
            return;
        burstTime = double.PositiveInfinity;
        var position = Transform.Position;
        if (EffectSpawner.Play(explosion, position, Angles.LookRotation(Vector3.UnitY, Vector3.UnitX), 4)?.Get<Explosion>() is { } effect)
            effect.Explode(power.Damage, power.Radius, impactForce, 1, power.WeaponUpgrade, thrower);
        if (Network.Client.CurrentRoom is not null)
            ManagerFX.Instance.PlayExplosionEffect(way.TryPeek(out var seen) ? seen.Place : position, Vector3.UnitY, -Vector3.UnitY);
        Network.Destroy(Owner);
    }
}
