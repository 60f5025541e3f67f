using System.Numerics;
using Sixfold.Engine;
using Sixfold.Game.Core;

namespace Sixfold.Game.Combat;

/// <summary>Harms everyone near who isn't behind a wall: fully in the middle, less towards the edge. Belongs on an effect.</summary>
public sealed class Explosion : Component
{
    /// <summary>Metres, for an explosion without a weapon.</summary>
    public float radius = 4;

    public float damage = 100;
    public float force = 6;

    /// <summary>Share of the radius within which the harm is full.</summary>
    public float core = 0.35f;

    /// <summary>Share of the harm at the edge.</summary>
    public float leastShare = 0.2f;

    /// <summary>Heard through the effect's <see cref="AudioSource"/>.</summary>
    public AudioClipSet sound = new();

    protected override void OnEnable()
    {
        if (Get<AudioSource>() is { } source)
            sound.PlayBy(source);
    }

    /// <param name="originator">The character who caused the explosion.</param>
    public void Explode(SceneObject originator) => Explode(damage, radius, force, 1, 0, originator);

    /// <summary>Does its harm once, however long the effect plays.</summary>
    public void Explode(float amount, float reach, float impactForce, int impactForceFrames, int idWeaponUpgrade, SceneObject? originator)
    {
        var found = new Collider?[128];
        var center = Transform.Position;
        var count = Physics.OverlapSphere(center, reach, found);
        var harmed = new HashSet<Health>();
        foreach (var collider in found[..count])
        {
            if (collider!.Body is { IsKinematic: false } body)
                Push(body, center, reach, impactForce);
            if (collider.Owner.GetInParents<Health>() is not { } health || harmed.Contains(health) || !IsOpen(center, collider, health))
                continue;
            harmed.Add(health);
            var at = collider.Transform.Position;
            var share = (Vector3.Distance(center, at) / reach - core) / (1 - core);
            var hurt = amount * float.Lerp(1, leastShare, Math.Clamp(share, 0, 1));
            health.Damage(hurt, at, Vector3.Normalize(at - center + new Vector3(0, 0.01f, 0)), impactForce, impactForceFrames, reach, idWeaponUpgrade, originator);
        }
    }

    private static void Push(RigidBody body, Vector3 center, float reach, float force)
    {
        var away = body.Transform.Position - center;
        var share = Math.Clamp(1 - away.Length() / reach, 0, 1);
        body.AddForce((Vector3.Normalize(away + Vector3.UnitY * 0.1f) + Vector3.UnitY * 0.5f) * force * share, Engine.Push.Impulse);
    }

    /// <summary>Whether nothing that stops bullets is in between. Characters in the way protect nobody.</summary>
    private static bool IsOpen(Vector3 center, Collider collider, Health health) =>
        !Bullet.TryStop(center + Vector3.UnitY * 0.1f, collider.Transform.Position, shooter: null, out var wall, World.Current.Content.LayerMask("Default", "Map", "Props"), isInside: true)
        || wall.Object.GetInParents<Health>() == health;
}
