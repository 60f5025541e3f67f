using System.Numerics;

namespace Sixfold.Engine;

/// <summary>How walkers get along: they go around each other, and where that fails they squeeze past. None can hold another for good.</summary>
internal static class Crowd
{
    /// <summary>Seconds that a walker looks ahead.</summary>
    private const float Foresight = 1.2f;

    /// <summary>Slows the velocity towards those it touches and answers the way to step aside.</summary>
    public static Vector3 GiveWay(List<IWalker> walkers, IWalker self, ref Vector3 velocity, bool isWalking, float seconds)
    {
        var aside = Vector3.Zero;
        foreach (var other in walkers)
        {
            if (!IsNear(self, other, 0, out var apart))
                continue;
            var reach = self.Radius + other.Radius;
            var distance = apart.Length();
            if (distance >= reach)
                continue;
            var away = distance > 1e-3f ? apart / distance : Vector3.UnitX;
            var depth = 1 - distance / reach;
            aside += away * Math.Min(depth * (isWalking ? 6 : 2), 3) * seconds;
            var closing = -Vector3.Dot(velocity, away);
            if (closing <= 0)
                continue;
            velocity += away * closing * Math.Min(1, depth * 2);
            // Both step to their right, so two walkers who meet pass each other.
            aside += new Vector3(-away.Z, 0, away.X) * Math.Min(closing, 1.5f) * seconds;
        }
        return aside;
    }

    /// <summary>Bends a wanted velocity around those it would run into.</summary>
    public static Vector3 GoAround(List<IWalker> walkers, IWalker self, Vector3 wanted)
    {
        var speed = wanted.Length();
        if (speed < 0.1f)
            return wanted;
        var bend = Vector3.Zero;
        foreach (var other in walkers)
        {
            if (!IsNear(self, other, (speed + 2) * Foresight, out var apart))
                continue;
            var motion = wanted - other.Velocity;
            motion.Y = 0;
            var closing = -Vector3.Dot(apart, motion);
            if (closing <= 0)
                continue;
            var time = closing / Math.Max(motion.LengthSquared(), 0.01f);
            if (time > Foresight)
                continue;
            // How the two stand when they are nearest to each other.
            var passing = apart + motion * time;
            var distance = passing.Length();
            var reach = self.Radius + other.Radius + 0.15f;
            if (distance >= reach)
                continue;
            var right = new Vector3(-wanted.Z, 0, wanted.X) / speed;
            var side = Vector3.Dot(passing, right);
            // Nearly head on everybody keeps to the right.
            var turn = side > -0.1f ? right : -right;
            bend += turn * ((reach - distance) / reach) * (1 - time / Foresight);
        }
        if (bend == Vector3.Zero)
            return wanted;
        var way = wanted / speed + bend * 1.6f;
        return way.LengthSquared() < 0.01f ? wanted : Vector3.Normalize(way) * speed;
    }

    /// <summary>Level and within reach; the answer points from the other to this one, flat.</summary>
    private static bool IsNear(IWalker self, IWalker other, float extra, out Vector3 apart)
    {
        apart = default;
        if (!other.IsSolid || other.Owner == self.Owner)
            return false;
        apart = self.Position - other.Position;
        if (MathF.Abs(apart.Y) > Math.Min(self.Height, other.Height) * 0.9f)
            return false;
        apart.Y = 0;
        var reach = self.Radius + other.Radius + extra;
        return apart.LengthSquared() < reach * reach;
    }
}
