using System.Numerics;
using Sixfold.Engine;
using Sixfold.Game.Combat;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Match;

namespace Sixfold.Rehearsal;

/// <summary>Writes down what one fighter does.</summary>
internal sealed class Witness : Component
{
    private const float StepTime = 0.25f;
    private const float StuckTime = 5;
    private const float StuckRadius = 0.6f;

    private MatchReport report = new();
    private Health? health;
    private Life? life;
    private double nextStep, stillSince, lostSince;
    private Vector3 stillAt;
    private string? gun;

    public void Watch(MatchReport report)
    {
        this.report = report;
        health = Get<Health>();
        NamedEvents.Register(Owner, CharacterEvents.DeathExtended, OnDeath);
        NamedEvents.Register(Owner, CharacterEvents.Damage, OnDamage);
    }

    protected override void OnFrame()
    {
        var now = Time.Now;
        if (health is null || !health.IsAlive() || health.HealthValue <= 0)
            return;
        if (life is null)
        {
            life = new Life(Transform.Position);
            (stillSince, lostSince, stillAt) = (now, now, Transform.Position);
        }
        if (Get<CharacterLocomotion>()!.IsActive<Use>())
            life.Fire();
        if (now < nextStep)
            return;
        nextStep = now + StepTime;
        var place = Transform.Position;
        if (SeesFoe())
            life.MeetFoe();
        report.LongestLull = Math.Max(report.LongestLull, life.Alone);
        report.Steps.Add(place);
        gun = Get<Inventory>()?.Held?.Get<WeaponSettings>()?.WeaponUpgradeRecord?.weaponRecord?.weaponName ?? gun;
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
        NamedEvents.Unregister(Owner, CharacterEvents.DeathExtended, OnDeath);
        NamedEvents.Unregister(Owner, CharacterEvents.Damage, OnDamage);
    }

    private bool SeesFoe()
    {
        var team = Get<UserInfoTraker>()?.GetTeam();
        foreach (var other in GameModeManager.CurrentGameMode!.playerGameInfos)
            if (other.team != team && other.GetPhotonView()?.Get<Health>() is { } foe && foe.IsAlive() && Life.Sees(Transform, foe.Transform.Position))
                return true;
        return false;
    }

    private void OnDamage(float amount, Vector3 position, Vector3 force, SceneObject? attacker)
    {
        if (attacker is null)
            return;
        report.Hits.Add((attacker.Transform.Position, Transform.Position));
        life?.TakeHit(Transform, attacker);
    }

    private void OnDeath(Vector3 position, Vector3 force, bool isHeadShot, int idWeaponUpgrade, SceneObject? attacker)
    {
        // Who threw a grenade may hold something else by now.
        var weapon = attacker is null ? null : DBManager.weaponUpgradeTable.GetRecordById<WeaponUpgradeRecord>(idWeaponUpgrade)?.weaponRecord?.weaponName;
        var distance = attacker is null ? 0 : Vector3.Distance(attacker.Transform.Position, Transform.Position);
        if (life?.End(Transform.Position, weapon, gun, distance) is not { } fall)
            return;
        life = null;
        report.Falls.Add(fall with { IsTurnedAway = attacker is not null && Vector3.Dot(attacker.Transform.Position - Transform.Position, Transform.Forward) < 0 });
        if (fall.Life < 1)
            Tell(FaultKind.ShortLife);
    }

    private double Tell(FaultKind kind)
    {
        var agent = Get<NavAgent>();
        var way = agent?.Destination is { } end && !agent.IsStopped ? $" to {end.X:0.0} {end.Y:0.0} {end.Z:0.0}, {agent.RemainingDistance:0.0} m left" : "";
        report.Faults.Add(new Fault(kind, Owner.Name, Transform.Position, Time.Now, $"{Get<BehaviorTree>()?.RunningTask?.GetType().Name}{way}"));
        return Time.Now;
    }
}
