using System.Numerics;
using Sixfold.Engine;

namespace Sixfold.Game.Combat;

/// <summary>Finds a place for a view that shows a character: one with room, and nothing in between or close beside the eye.</summary>
internal sealed class Viewpoint(float distance, int walls)
{
    /// <summary>Degrees from behind the character, the best first.</summary>
    private static readonly float[] Sides = [0, 30, -30, 60, -60, 100, -100, 140, -140, 180];

    /// <summary>Metres above the character's feet.</summary>
    private const float EyeHeight = 1.7f;

    /// <summary>Metres that the eye keeps from walls, and what it needs on its way past them.</summary>
    private const float Space = 0.35f, Passage = 0.15f;

    /// <summary>Metres at which the eye passes whoever it looks at.</summary>
    private const float HeadRoom = 1.2f;

    /// <summary>Metres. Things nearer to the eye than this fill the picture.</summary>
    private const float Near = 2.5f;

    /// <summary>Degrees to the side of the character that the eye looks at.</summary>
    private static readonly float[] Beside = [-42, -24, 24, 42];

    /// <summary>
    /// Costs in metres of room: for a hidden character, for a side far from its back, and for changing the side, without which the view would waver.
    /// </summary>
    private const float HiddenCost = 3, TurnCost = 0.8f, ChangeCost = 0.5f;

    private float side;

    /// <param name="feet">Feet of the character that is shown.</param>
    /// <param name="ahead">Where the character looks.</param>
    /// <param name="body">The middle of the character, which nothing should hide.</param>
    public Vector3 Find(Vector3 feet, Vector3 ahead, Vector3 body)
    {
        var head = feet + new Vector3(0, EyeHeight, 0);
        var (best, bestSide, most) = (feet, side, float.NegativeInfinity);
        foreach (var next in Sides)
        {
            var back = Turn(-ahead, next);
            var room = Physics.SphereCast(head, Space, back, out var wall, distance, walls) ? wall.Distance : distance;
            var place = head + Vector3.Normalize(back) * room;
            var worth = room - Crowding(place, feet) - TurnCost * Math.Abs(next) / 180 - (next == side ? 0 : ChangeCost);
            if (Physics.LineCast(place, body, out _, walls))
                worth -= HiddenCost;
            if (worth > most)
                (best, bestSide, most) = (place, next, worth);
        }
        side = bestSide;
        return best;
    }

    /// <summary>Whether the eye can go there without passing through anything.</summary>
    public bool IsFree(Vector3 from, Vector3 to) => !Physics.SphereCast(from, Passage, to - from, out _, Vector3.Distance(from, to), walls);

    /// <summary>Where the eye goes first on its way, so that it flies past whoever it looks at and not through him.</summary>
    /// <param name="from">Where the eye is.</param>
    /// <param name="to">Where it is to go.</param>
    /// <param name="seen">What it looks at: the head of one who stands, the middle of one who lies.</param>
    public Vector3 GoAround(Vector3 from, Vector3 to, Vector3 seen)
    {
        var way = to - from;
        var side = Vector3.Cross(way, Vector3.UnitY);
        // Where there is no room, the eye stays close to him anyway.
        if (side.LengthSquared() < 1e-4f || Vector3.Distance(to, seen) < HeadRoom)
            return to;
        var passed = Vector3.Dot(seen - from, way) / way.LengthSquared();
        var aside = from + way * passed - seen;
        if (passed is <= 0 or >= 1 || aside.Length() > HeadRoom)
            return to;
        return seen + Vector3.Normalize(side) * (Vector3.Dot(aside, side) < 0 ? -distance : distance);
    }

    private float Crowding(Vector3 eye, Vector3 seen)
    {
        var way = seen - eye;
        way.Y = 0;
        var crowding = 0f;
        foreach (var angle in Beside)
            if (Physics.RayCast(eye, Turn(way, angle), out var wall, Near, walls))
                crowding += (Near - wall.Distance) * 0.8f;
        return crowding;
    }

    private static Vector3 Turn(Vector3 way, float degrees) => Vector3.Transform(way, Quaternion.CreateFromAxisAngle(Vector3.UnitY, float.DegreesToRadians(degrees)));
}
