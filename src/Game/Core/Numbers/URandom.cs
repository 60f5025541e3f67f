using System.Numerics;
using Sixfold.Engine;

namespace Sixfold.Game.Core;

/// <summary>The game's shared streams of random numbers. None disturbs another.</summary>
public static class URandom
{
    private static readonly PerWorld<Streams> streams = new(static () => new Streams());

    public static MyRandom core => streams.Value.Core;

    public static MyRandom gameplay => streams.Value.Gameplay;

    public static MyRandom weapon => streams.Value.Weapon;

    public static MyRandom visual => streams.Value.Visual;

    public static MyRandom audio => streams.Value.Audio;

    /// <summary>From 0 to 65535, by the clock.</summary>
    public static int randomSeed => (int)(DateTime.Now.Ticks & 0xFFFF);

    /// <summary>For whatever needs no stream of its own.</summary>
    internal static Random Global => streams.Value.Global;

    public static void Init() => Init(randomSeed);

    public static void Init(int seed)
    {
        streams.Value.Global = new Random(seed);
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

    private sealed class Streams
    {
        public readonly MyRandom Core = new(), Gameplay = new(), Weapon = new(), Visual = new(), Audio = new();

        public Random Global = new();
    }
}
