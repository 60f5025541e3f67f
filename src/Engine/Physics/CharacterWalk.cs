using System.Numerics;

namespace Sixfold.Engine;

/// <summary>
/// The steps of a walking capsule. On the ground it moves without its lower part, as high as a step, and then sets its foot down
/// on what is there: stairs, slopes and edges are one case. In the air it moves whole. Both leave the whole capsule free.
/// </summary>
internal sealed class CharacterWalk(CharacterMover mover, PhysicsModule physics)
{
    /// <summary>A jump still counts this long after the edge was passed, in seconds.</summary>
    private const float Grace = 0.1f;

    /// <summary>Surfaces that lean less than this towards the sky are walls: a character can't stand on them.</summary>
    private const float LeastRest = 0.15f;

    /// <summary>So many surfaces can be met in one step.</summary>
    private const int MostWalls = 4;

    private readonly List<ColliderShape> near = [];
    private readonly List<Vector3> walls = [];
    private Vector3 position;
    private Vector3 velocity;
    private float highest;
    private float airTime;
    private int wedgedSteps;

    public Vector3 Position => position;

    public Vector3 Velocity => velocity;

    public bool IsGrounded { get; private set; }

    public Vector3 GroundNormal { get; private set; } = Vector3.UnitY;

    /// <summary>How far the last step went up because the ground is a slope.</summary>
    public float SlopeRise { get; private set; }

    public bool CanJump => IsGrounded || airTime < Grace || wedgedSteps > 2;

    private float Floor => MathF.Cos(float.DegreesToRadians(Math.Clamp(mover.maxSlope, 0, 85)));

    private float Raise => Math.Clamp(mover.stepHeight, 0, Math.Max(0, mover.height - 2 * mover.radius));

    public void Place(Vector3 at)
    {
        position = at;
        velocity = Vector3.Zero;
        highest = at.Y;
        // What is placed on the ground stands on it, without a landing.
        Gather(Vector3.Zero);
        IsGrounded = FindGround(at, 0.05f, out var height, out var normal, out var canStand) && canStand;
        if (IsGrounded)
            (position.Y, GroundNormal) = (height, normal);
        airTime = Grace;
    }

    public void Throw(Vector3 velocity)
    {
        this.velocity = velocity;
        if (velocity.Y > 0)
            Leave();
    }

    public void Jump(float speed)
    {
        velocity.Y = speed;
        Leave();
        airTime = Grace;
    }

    /// <summary>One fixed step; answers the height fallen when it ended in a landing.</summary>
    public float? Step(Vector3 wanted, float seconds)
    {
        wanted.Y = 0;
        if (IsGrounded || wanted != Vector3.Zero)
        {
            var change = wanted - new Vector3(velocity.X, 0, velocity.Z);
            var most = (IsGrounded ? mover.acceleration : mover.airAcceleration) * seconds;
            velocity += change.LengthSquared() > most * most ? Vector3.Normalize(change) * most : change;
        }
        var aside = Crowd.GiveWay(physics.Walkers, mover, ref velocity, wanted != Vector3.Zero, seconds);
        Gather(velocity * seconds + aside);
        Free();
        if (IsGrounded)
        {
            Walk(aside, seconds);
            return null;
        }
        return Fly(aside, seconds);
    }

    private void Walk(Vector3 aside, float seconds)
    {
        velocity.Y = 0;
        var start = position;
        var way = velocity * seconds + aside;
        var at = way == Vector3.Zero ? start : Slide(start, way, Raise, isFlat: true);
        var isGround = FindGround(at, Raise, out var height, out var normal, out var canStand);
        if (isGround && !canStand && height > start.Y + 0.01f)
        {
            // Too steep to be climbed: it is a wall for the whole capsule.
            at = Slide(start, way, 0, isFlat: true);
            isGround = FindGround(at, Raise, out height, out normal, out canStand);
            if (isGround && !canStand && height > start.Y + 0.01f)
                (at, height, normal, canStand) = (start, start.Y, GroundNormal, true);
        }
        SlopeRise = 0;
        position = at;
        if (!isGround || !canStand)
        {
            Leave();
            return;
        }
        if (normal.Y > 0.1f)
            SlopeRise = -(normal.X * (at.X - start.X) + normal.Z * (at.Z - start.Z)) / normal.Y;
        position.Y = height;
        GroundNormal = normal;
        airTime = 0;
    }

    private float? Fly(Vector3 aside, float seconds)
    {
        airTime += seconds;
        var start = position;
        var gravity = physics.Gravity * seconds;
        var wish = (velocity + gravity / 2) * seconds + aside;
        velocity += gravity;
        var left = 1f;
        var way = wish;
        walls.Clear();
        for (var i = 0; i < MostWalls && way.LengthSquared() > 1e-12f; i++)
        {
            var length = way.Length();
            var direction = way / length;
            if (!Sweep(position, 0, direction, length, out var distance, out var point, out var normal, out var shape))
            {
                position += way;
                break;
            }
            position += direction * distance;
            if (velocity.Y <= 0 && normal.Y > LeastRest && CanStand(position, point, normal, out var face))
            {
                velocity.Y = 0;
                (IsGrounded, GroundNormal, wedgedSteps, airTime) = (true, face, 0, 0);
                return Math.Max(0, highest - position.Y);
            }
            Shove(shape, point, normal);
            if (normal.Y > 0 && normal.X * normal.X + normal.Z * normal.Z > 1e-4f)
            {
                // Running against a slope too steep to stand on must not lift the character.
                var wall = Vector3.Normalize(new Vector3(normal.X, 0, normal.Z));
                wish = Without(wish, wall);
                velocity = Without(velocity, wall);
            }
            left *= 1 - distance / length;
            walls.Add(normal);
            way = Along(wish) * left;
            velocity = Along(velocity);
        }
        highest = Math.Max(highest, position.Y);
        wedgedSteps = Vector3.DistanceSquared(position, start) < 1e-6f ? wedgedSteps + 1 : 0;
        return null;
    }

    private void Leave()
    {
        if (IsGrounded)
            highest = position.Y;
        IsGrounded = false;
        GroundNormal = Vector3.UnitY;
        airTime = 0;
    }

    /// <summary>Goes as far as it can and then along what it met. With <paramref name="isFlat"/> everything is a wall.</summary>
    private Vector3 Slide(Vector3 at, Vector3 wish, float raise, bool isFlat)
    {
        var left = 1f;
        var way = wish;
        walls.Clear();
        for (var i = 0; i < MostWalls && way.LengthSquared() > 1e-12f; i++)
        {
            var length = way.Length();
            var direction = way / length;
            if (!Sweep(at, raise, direction, length, out var distance, out var point, out var normal, out var shape))
                return at + way;
            at += direction * distance;
            Shove(shape, point, normal);
            if (isFlat)
            {
                normal.Y = 0;
                if (normal.LengthSquared() < 1e-4f)
                    return at;
                normal = Vector3.Normalize(normal);
            }
            left *= 1 - distance / length;
            walls.Add(normal);
            way = Along(wish) * left;
            velocity = Along(velocity);
            if (isFlat)
                way.Y = 0;
        }
        return at;
    }

    private static Vector3 Without(Vector3 way, Vector3 normal) => way - normal * Math.Min(0, Vector3.Dot(way, normal));

    /// <summary>
    /// What is left of a wish among the walls met so far: along one of them, else along the line where two meet. Always worked out
    /// from the whole wish; from wall to wall it would tremble in corners.
    /// </summary>
    private Vector3 Along(Vector3 wish)
    {
        for (var i = 0; i < walls.Count; i++)
        {
            var way = Without(wish, walls[i]);
            if (IsFree(way))
                return way;
        }
        for (var i = 0; i < walls.Count; i++)
            for (var j = i + 1; j < walls.Count; j++)
            {
                var line = Vector3.Cross(walls[i], walls[j]);
                if (line.LengthSquared() < 1e-6f)
                    continue;
                var way = line * (Vector3.Dot(wish, line) / line.LengthSquared());
                if (IsFree(way))
                    return way;
            }
        return Vector3.Zero;

        bool IsFree(Vector3 way)
        {
            // Two that are met in one corner are never quite parallel.
            var least = -Math.Max(1e-5f, way.Length() * 0.003f);
            foreach (var wall in walls)
                if (Vector3.Dot(way, wall) < least)
                    return false;
            return true;
        }
    }

    /// <summary>Sets a foot down, from as high as a step to as deep.</summary>
    private bool FindGround(Vector3 at, float reach, out float height, out Vector3 normal, out bool canStand)
    {
        // A little slimmer, so that walls beside the foot are no ground.
        var radius = Math.Max(0.01f, mover.radius - 0.02f);
        var foot = at + new Vector3(0, reach + radius, 0);
        var best = reach * 2;
        var point = Vector3.Zero;
        normal = Vector3.UnitY;
        var isFound = false;
        foreach (var shape in near)
        {
            if (!Casts.Sweep(shape, foot, foot, radius, -Vector3.UnitY, best, out var distance, out var touch, out var facing) || facing.Y < LeastRest)
                continue;
            (best, point, normal, isFound) = (distance, touch, facing, true);
        }
        height = at.Y + reach - best;
        canStand = isFound && CanStand(at with { Y = height }, point, normal, out normal);
        return isFound;
    }

    /// <summary>A round foot touches edges aslant; what counts is the face behind the edge.</summary>
    private bool CanStand(Vector3 feet, Vector3 point, Vector3 normal, out Vector3 face)
    {
        face = normal;
        var least = Floor;
        if (normal.Y >= least)
            return true;
        var inward = Vector3.Normalize(new Vector3(-normal.X, 0, -normal.Z)) * 0.03f;
        if (!LookDown(point + inward + new Vector3(0, 0.1f, 0), 0.2f, out face) || face.Y < least)
            return false;
        // With little more than the heel on the edge one stands only if the next step is near; else one slips off.
        return normal.Y > 0.5f || LookDown(feet + new Vector3(0, 0.1f, 0), 0.1f + mover.stepHeight, out _);
    }

    private bool LookDown(Vector3 from, float length, out Vector3 normal)
    {
        normal = Vector3.UnitY;
        var best = length;
        foreach (var shape in near)
            if (shape.Ray(from, -Vector3.UnitY, out var distance, out var facing) && distance < best)
                (best, normal) = (distance, facing);
        return best < length;
    }

    private bool Sweep(Vector3 feet, float raise, Vector3 direction, float length, out float distance, out Vector3 point, out Vector3 normal, out ColliderShape? hit)
    {
        Ends(feet, raise, out var low, out var high);
        Ends(feet, Math.Min(raise, 0.1f), out var lowest, out _);
        (distance, point, normal, hit) = (length, default, default, null);
        foreach (var shape in near)
        {
            // Loose things are pushed away, not stepped on.
            var start = shape.Collider.Body is null ? low : lowest;
            if (Casts.Sweep(shape, start, high, mover.radius, direction, distance, out var way, out var touch, out var facing))
                (distance, point, normal, hit) = (way, touch, facing, shape);
        }
        return hit is not null;
    }

    /// <summary>Out of what has moved into the capsule.</summary>
    private void Free()
    {
        for (var i = 0; i < 3; i++)
        {
            var deepest = 0.002f;
            var way = Vector3.Zero;
            Ends(position, IsGrounded ? Raise : 0, out var low, out var high);
            foreach (var shape in near)
            {
                shape.Closest(low, high, out var onLine, out var onCore);
                var apart = onLine - onCore;
                var between = apart.Length();
                var depth = mover.radius + shape.Rounding - between;
                if (depth <= deepest)
                    continue;
                deepest = depth;
                way = between < 1e-5f ? Vector3.UnitY * 0.2f : apart * (Math.Min(depth, 0.2f) / between);
            }
            if (way == Vector3.Zero)
                return;
            position += way;
        }
    }

    /// <summary>Loose things in the way are pushed on, the lighter the easier.</summary>
    private void Shove(ColliderShape? shape, Vector3 point, Vector3 normal)
    {
        if (shape?.Collider.Body is not { IsKinematic: false } body)
            return;
        var into = -Vector3.Dot(velocity - body.Velocity, normal);
        if (into > 0.05f)
            body.AddForceAt(-normal * into * Math.Min(body.Mass, 40), point, Push.Impulse);
    }

    private void Ends(Vector3 feet, float raise, out Vector3 low, out Vector3 high)
    {
        var top = Math.Max(mover.height - mover.radius, mover.radius);
        high = feet + new Vector3(0, top, 0);
        low = feet + new Vector3(0, Math.Min(mover.radius + raise, top), 0);
    }

    /// <summary>Everything that this step can touch.</summary>
    private void Gather(Vector3 way)
    {
        var reach = new Vector3(mover.radius + 0.25f);
        reach.Y = mover.stepHeight + 0.1f;
        var (from, to) = (position, position + way);
        physics.Casts.Collect(Vector3.Min(from, to) - reach, Vector3.Max(from, to) + new Vector3(0, mover.height, 0) + reach, near);
        var kept = 0;
        for (var i = 0; i < near.Count; i++)
        {
            var collider = near[i].Collider;
            if (!collider.IsTrigger && collider.Carrier is null && !collider.IsDestroyed && (mover.obstacles >> collider.Owner.Layer & 1) != 0)
                near[kept++] = near[i];
        }
        near.RemoveRange(kept, near.Count - kept);
    }
}
