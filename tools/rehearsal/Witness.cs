using System.Numerics;
using Sixfold.Engine;
using Sixfold.Game.Combat;
using Sixfold.Game.Core;

namespace Sixfold.Rehearsal;

/// <summary>Writes down what one fighter does.</summary>
internal sealed class Witness : Component
{
    private const float StepTime = 0.25f;
    private const float StuckTime = 5;
    private const float StuckRadius = 0.6f;

    private MatchReport report = new();
    private Health? health;
    private float nextStep, born, stillSince, lostSince;
    private Vector3 stillAt;
    private string? gun;
    private bool wasAlive;

    public void Watch(MatchReport report)
    {
        this.report = report;
        health = Get<Health>();
        NamedEvents.Register(Owner, CharacterEvents.Death, OnDeath);
        NamedEvents.Register(Owner, CharacterEvents.Damage, OnDamage);
    }

    protected override void OnFrame()
    {
        var now = Time.Now;
        var isAlive = health is not null && health.IsAlive() && health.HealthValue > 0;
        if (isAlive && !wasAlive)
            (born, stillSince, lostSince, stillAt) = (now, now, now, Transform.Position);
        wasAlive = isAlive;
        if (!isAlive || now < nextStep)
            return;
        nextStep = now + StepTime;
        var place = Transform.Position;
        report.Steps.Add(place);
        gun = GunOf(Owner) ?? gun;
        if (Vector3.Distance(place, stillAt) > StuckRadius)
            (stillAt, stillSince) = (place, now);
        else if (now - stillSince > StuckTime)
            stillSince = Tell(FaultKind.Stuck);
        if (Navigation.Nearest(place, 1.2f, out _))
            lostSince = now;
        else if (now - lostSince > 1)
            lostSince = Tell(FaultKind.OffGround);
    }

    protected override void OnDestroy()
    {
        NamedEvents.Unregister(Owner, CharacterEvents.Death, OnDeath);
        NamedEvents.Unregister(Owner, CharacterEvents.Damage, OnDamage);
    }

    private void OnDamage(float amount, Vector3 position, Vector3 force, SceneObject? attacker)
    {
        if (attacker is not null)
            report.Hits.Add((attacker.Transform.Position, Transform.Position));
    }

    private void OnDeath(Vector3 position, Vector3 force, SceneObject? attacker)
    {
        var distance = attacker is null ? 0 : Vector3.Distance(attacker.Transform.Position, Transform.Position);
        report.Falls.Add(new Fall(Transform.Position, GunOf(attacker), gun, distance, Time.Now - born));
        if (Time.Now - born < 1)
            Tell(FaultKind.ShortLife);
    }

    private static string? GunOf(SceneObject? fighter) =>
        fighter?.Get<Inventory>()?.Held?.Get<WeaponSettings>()?.WeaponUpgradeRecord?.weaponRecord?.weaponName;

    private float Tell(FaultKind kind)
    {
        var agent = Get<NavAgent>();
        var way = agent?.Destination is { } end && !agent.IsStopped ? $" to {end.X:0.0} {end.Y:0.0} {end.Z:0.0}, {agent.RemainingDistance:0.0} m left" : "";
        report.Faults.Add(new Fault(kind, Owner.Name, Transform.Position, Time.Now, $"{Get<BehaviorTree>()?.RunningTask?.GetType().Name}{way}"));
        return Time.Now;
    }
}
