using System.Numerics;
using Sixfold.Engine;
using Sixfold.Game.Core;

namespace Sixfold.Game.Combat;

/// <summary>
/// What a bot sees: an enemy's head, looked at from both of the bot's shoulders, so that an enemy of whom only a shoulder shows isn't
/// noticed. What stops bullets hides him, and nothing else: nobody can shoot a bot from where it doesn't see him.
/// </summary>
internal sealed class BotSight
{
    /// <summary>From the feet to the eyes.</summary>
    public static readonly Vector3 Eyes = new(0, 1.8f, 0);

    private const float ShoulderWidth = 0.6f;

    /// <summary>An enemy as near as this is noticed wherever the bot looks.</summary>
    private const float ArmsLength = 1.2f;

    /// <summary>The first enemy of the list who is seen; null when none is.</summary>
    /// <param name="viewer">The character that looks.</param>
    /// <param name="enemies">The enemies to look for.</param>
    /// <param name="fieldOfViewAngle">Degrees to each side.</param>
    /// <param name="lookRange">Metres.</param>
    public SceneObject? FindEnemy(SceneObject viewer, Dictionary<int, Health> enemies, float fieldOfViewAngle, float lookRange)
    {
        foreach (var (_, health) in enemies)
            if (SeesEnemy(viewer, health, fieldOfViewAngle, lookRange))
                return health.Owner;
        return null;
    }

    /// <summary>The nearest enemy of the list who is seen; null when none is nearer than the range.</summary>
    /// <inheritdoc cref="FindEnemy"/>
    public SceneObject? FindNearest(SceneObject viewer, Dictionary<int, Health> enemies, float fieldOfViewAngle, float lookRange)
    {
        SceneObject? nearest = null;
        foreach (var (_, health) in enemies)
        {
            if (!SeesEnemy(viewer, health, fieldOfViewAngle, lookRange))
                continue;
            nearest = health.Owner;
            lookRange = Vector3.Distance(viewer.Transform.Position, nearest.Transform.Position);
        }
        return nearest;
    }

    /// <summary>A character without a team has no enemies.</summary>
    public static bool IsEnemy(SceneObject one, SceneObject other)
    {
        var (a, b) = (TeamOf(one), TeamOf(other));
        return a is 0 or 1 && b is 0 or 1 && a != b;
    }

    /// <summary>The part of a character to look and shoot at: the middle of its hull, not its feet.</summary>
    public static SceneObject AimPart(SceneObject character) =>
        (character.FindDeep("Colliders") ?? character).GetInChildren<Collider>()?.Owner ?? character;

    private static int TeamOf(SceneObject character) => character.Get<UserInfoTraker>()?.GetTeam() ?? UserInfoTraker.NoTeam;

    private static bool SeesEnemy(SceneObject viewer, Health health, float fieldOfViewAngle, float lookRange) =>
        health.Exists() && health.IsAlive() && IsEnemy(viewer, health.Owner) && Sees(viewer, health.Owner, fieldOfViewAngle, lookRange);

    private static bool Sees(SceneObject viewer, SceneObject enemy, float fieldOfViewAngle, float lookRange)
    {
        var eye = viewer.Transform.Position + Eyes;
        var head = enemy.Transform.Position + Eyes;
        var way = head - eye;
        var distance = way.Length();
        if (distance >= lookRange)
            return false;
        if (distance < ArmsLength)
            return IsOpen(viewer, enemy, eye, head);
        return viewer.Transform.AngleTo(way) < fieldOfViewAngle
            && SeesPast(viewer, enemy, eye, viewer.Transform.Right * ShoulderWidth, head)
            && SeesPast(viewer, enemy, eye, viewer.Transform.Right * -ShoulderWidth, head);
    }

    private static bool SeesPast(SceneObject viewer, SceneObject enemy, Vector3 eye, Vector3 aside, Vector3 head)
    {
        // Beside a wall there may be less room than a shoulder's width, and the bot must not look out of the wall. Its colliders count: whoever
        // looks out of one wouldn't notice it.
        var room = FindWall(viewer, eye, aside) is { } wall ? Math.Max(wall - 0.05f, 0) / ShoulderWidth : 1;
        return IsOpen(viewer, enemy, eye + aside * room, head);
    }

    /// <summary>Nothing else is in between that stops bullets. An enemy who bends his head away is seen all the same.</summary>
    private static bool IsOpen(SceneObject viewer, SceneObject enemy, Vector3 from, Vector3 head) =>
        !Bullet.TryStop(from, head, viewer, out var between) || between.Object.Transform.Root == enemy.Transform.Root;

    /// <summary>How far aside the first thing is that doesn't belong to the viewer.</summary>
    private static float? FindWall(SceneObject viewer, Vector3 eye, Vector3 aside)
    {
        var room = new RayHits();
        var hits = room.Take(8);
        var count = Physics.RayCastAll(eye, aside, hits, ShoulderWidth);
        foreach (ref readonly var next in hits[..count])
            if (!next.Object.Transform.IsBelow(viewer.Transform))
                return next.Distance;
        return null;
    }
}
