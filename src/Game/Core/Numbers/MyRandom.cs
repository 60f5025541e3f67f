using System.Numerics;
using Sixfold.Engine;

namespace Sixfold.Game.Core;

/// <summary>A stream of random numbers of its own, seeded from the clock.</summary>
public sealed class MyRandom
{
    private Random _random = new(URandom.randomSeed);

    /// <summary>Begins the stream anew.</summary>
    public int seed { set => _random = new Random(value); }

    /// <summary>From 0 to just below 1.</summary>
    public float value => _random.NextSingle();

    public Vector2 insideUnitCircle
    {
        get
        {
            Vector2 point;
            do
                point = new Vector2(2 * value - 1, 2 * value - 1);
            while (point.LengthSquared() is < 0.0001f or > 1);
            return point;
        }
    }

    public Vector3 insideUnitSphere
    {
        get
        {
            Vector3 point;
            do
                point = new Vector3(2 * value - 1, 2 * value - 1, 2 * value - 1);
            while (point.LengthSquared() is < 0.0001f or > 1);
            return point;
        }
    }

    public Vector3 onUnitSphere => Vector3.Normalize(insideUnitSphere);

    /// <summary>Looks anywhere, with its head up.</summary>
    public Quaternion rotation => Angles.LookRotation(onUnitSphere, Vector3.UnitY);

    public float Range(float min, float max) => (max - min) * value + min;

    /// <param name="min">The least that comes.</param>
    /// <param name="max">Never comes, unless it equals <paramref name="min"/>.</param>
    public int Range(int min, int max) => _random.Next(min, max);

    /// <summary>An item drawn in proportion to its weight; the default when none can be.</summary>
    public T? GetWeightedRandomItem<T>(IList<T> items, Func<T, float> weightFunc, ICollection<T>? excluded = null)
    {
        var chosen = default(T);
        var total = 0f;
        foreach (var item in items)
        {
            if (excluded is not null && excluded.Contains(item))
                continue;
            // Each takes the place of the one before with the share that it has in the sum so far.
            var before = total;
            total += weightFunc(item);
            if (Range(0, total) >= before)
                chosen = item;
        }
        return chosen;
    }
}
