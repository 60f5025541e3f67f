using System.Numerics;
using Sixfold.Engine;
using Sixfold.Game.Combat;
using Sixfold.Game.Core;
using Sixfold.Game.Match;

namespace Sixfold.Rehearsal;

/// <summary>Counts what looks wrong about one fighter, though nothing in the match depends on it.</summary>
internal sealed class Bearing : Component
{
    /// <summary>Seconds in which a body shouldn't turn by more than <see cref="Whip"/> degrees.</summary>
    private const float WhipTime = 0.2f;

    private const float Whip = 90;

    /// <summary>Degrees between the body and its shot.</summary>
    private const float Aside = 30;

    /// <summary>Metres; nearer enemies in clear line see a fighter appear.</summary>
    private const float Near = 20;

    /// <summary>Seconds after which a dead body lies.</summary>
    private const float FallTime = 1.5f;

    /// <summary>Above the feet, in metres: steps are no walls.</summary>
    private static readonly Vector3 Low = new(0, 0.3f, 0);

    private readonly Queue<float> turns = new();
    private Looks looks = new();
    private CharacterLocomotion? character;
    private ShootableWeapon? gun;
    private Vector3 diedAt;
    private float yaw;
    private double diedSince;
    private int rounds;
    private bool isAlive, hasFallen;

    public void Watch(Looks looks)
    {
        (this.looks, character) = (looks, Get<CharacterLocomotion>());
        NamedEvents.Register(Owner, CharacterEvents.Death, OnDeath);
        NamedEvents.Register(Owner, CharacterEvents.WillRespawn, OnWillRespawn);
    }

    protected override void OnLateFrame()
    {
        if (character is null)
            return;
        if (!character.IsDead)
        {
            if (!isAlive)
                Begin();
            WatchTurns();
            WatchShots();
        }
        else if (!hasFallen && Time.Now - diedSince > FallTime && Get<AnimatorMonitor>()?.body is { } body)
        {
            hasFallen = true;
            looks.Bodies++;
            if (((ReadOnlySpan<string>)["Head", "RightHand", "LeftHand", "RightFoot", "LeftFoot"]).ToArray().Any(bone => IsInWall(body.Bone(bone)!.Position)))
                looks.InWalls++;
        }
    }

    protected override void OnDestroy()
    {
        NamedEvents.Unregister(Owner, CharacterEvents.Death, OnDeath);
        NamedEvents.Unregister(Owner, CharacterEvents.WillRespawn, OnWillRespawn);
    }

    private void Begin()
    {
        (isAlive, yaw) = (true, character!.Yaw);
        turns.Clear();
        looks.Lives++;
        var team = Get<UserInfoTraker>()?.GetTeam();
        foreach (var info in GameModeManager.CurrentGameMode!.playerGameInfos)
            if (info.team != team && info.GetPhotonView()?.Get<Health>() is { } foe && foe.IsAlive()
                && Vector3.Distance(foe.Transform.Position, Transform.Position) < Near && Life.IsClear(foe.Transform.Position, Transform.Position))
            {
                looks.Seen++;
                return;
            }
    }

    private void WatchTurns()
    {
        turns.Enqueue(MathF.IEEERemainder(character!.Yaw - yaw, 360));
        yaw = character.Yaw;
        if (turns.Count > WhipTime / RehearsalWorld.Frame)
            turns.Dequeue();
        if (MathF.Abs(turns.Sum()) < Whip)
            return;
        looks.Whips++;
        turns.Clear();
    }

    private void WatchShots()
    {
        var held = Get<Inventory>()?.Held?.Action as ShootableWeapon;
        var fired = held is not null && held == gun ? rounds - held.ClipRemaining : 0;
        (gun, rounds) = (held, held?.ClipRemaining ?? 0);
        if (fired <= 0 || character!.LookSource is not { } eyes)
            return;
        looks.Shots += fired;
        if (Vector3.Dot(Vector3.Normalize(eyes.LookDirection(eyes.LookPosition) with { Y = 0 }), Transform.Forward) < MathF.Cos(float.DegreesToRadians(Aside)))
            looks.Aside += fired;
    }

    private bool IsInWall(Vector3 bone)
    {
        var from = Transform.Position + Low;
        return Physics.LineCast(from, bone with { Y = Math.Max(bone.Y, from.Y) }, out var hit, World.Content.LayerMask("Map", "Props")) && MathF.Abs(hit.Normal.Y) < 0.5f;
    }

    private void OnDeath(Vector3 position, Vector3 force, SceneObject? attacker) => (isAlive, hasFallen, diedAt, diedSince) = (false, false, Transform.Position, Time.Now);

    private void OnWillRespawn() => looks.Glides.Add(Vector3.Distance(diedAt, Transform.Position));
}
