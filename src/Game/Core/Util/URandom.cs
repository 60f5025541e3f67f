using System.Numerics;

namespace Sixfold.Game.Core;

/// <summary>The game's shared streams of random numbers. None disturbs another.</summary>
public static class URandom
{
    public static readonly MyRandom core = new();
    public static readonly MyRandom gameplay = new();
    public static readonly MyRandom weapon = new();
    public static readonly MyRandom visual = new();
    public static readonly MyRandom audio = new();

    /// <summary>From 0 to 65535, by the clock.</summary>
    public static int randomSeed => (int)(DateTime.Now.Ticks & 0xFFFF);

    /// <summary>For whatever needs no stream of its own.</summary>
    internal static Random Global { get; private set; } = new();

    public static void Init() => Init(randomSeed);

    public static void Init(int seed)
    {
        Global = new Random(seed);
        core.seed = seed;
    }

    /// <summary>A direction of length 1 inside a cone about the forward of a rotation.</summary>
    /// <param name="coneAngle">Full opening in degrees.</param>
    /// <param name="initialRotation">Where the cone points.</param>
    /// <param name="excludeRadiusPercents">Share of the cone's radius that stays clear about its axis, 0 to 1.</param>
    public static Vector3 RandomDirectionInUnitCone(float coneAngle, Quaternion initialRotation, float excludeRadiusPercents = 0)
    {
        var widest = MathF.Tan(float.DegreesToRadians(coneAngle) * 0.5f);
        var radius = float.Lerp(widest * excludeRadiusPercents, widest, Global.NextSingle());
        var (sin, cos) = MathF.SinCos(Global.NextSingle() * MathF.Tau);
        return Vector3.Normalize(Vector3.Transform(new Vector3(radius * cos, radius * sin, -1), initialRotation));
    }
}
