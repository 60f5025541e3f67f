/*
 * Describes a value over time by keys, each with a time, a value and a slope, and joins
 * neighbouring keys by a cubic Hermite piece. Parse makes a curve from a preset's name or from
 * written keys, working out the slopes that were left out. Evaluate then finds the piece around a
 * time and blends its two ends. It relies on the times rising strictly, which Parse checks and the
 * constructor leaves to its caller.
 */
using System.Numerics;

namespace Sixfold.Engine;

/// <summary>
/// A value over time, smooth through its keys. Written "0 0, 0.7 1.1, 1 1" (time and value, and if wanted the slope), or as
/// "linear", "smooth", "in", "out", "back".
/// </summary>
public sealed class Curve
{
    /// <summary>
    /// X is the time, Y the value, Z the slope. The array given to the constructor is kept without
    /// a copy, so it must not change afterwards.
    /// </summary>
    private readonly Vector3[] keys;

    /// <param name="keys">Time, value and slope, times rising.</param>
    public Curve(params Vector3[] keys) => this.keys = keys.Length > 0 ? keys : throw new ArgumentException("A curve has at least one key.", nameof(keys));

    public static Curve Linear { get; } = new(new Vector3(0, 0, 1), new Vector3(1, 1, 1));

    /// <summary>
    /// Level at both ends, this works out as 3t² - 2t³: 0.15625 at a quarter of the time.
    /// </summary>
    public static Curve Smooth { get; } = new(new Vector3(0, 0, 0), new Vector3(1, 1, 0));

    /// <summary>Fast, then slow.</summary>
    public static Curve Out { get; } = new(new Vector3(0, 0, 2.5f), new Vector3(1, 1, 0));

    /// <summary>
    /// At half the time it has only come to 0.1875.
    /// </summary>
    public static Curve In { get; } = new(new Vector3(0, 0, 0), new Vector3(1, 1, 2.5f));

    /// <summary>Goes a little too far before it settles.</summary>
    public static Curve Back { get; } = new(new Vector3(0, 0, 3.5f), new Vector3(0.65f, 1.08f, 0), new Vector3(1, 1, 0));

    /// <summary>
    /// The time of the last key, not the distance from the first.
    /// </summary>
    public float Length => keys[^1].X;

    /// <summary>Before the first and after the last key the value stays.</summary>
    public float Evaluate(float time)
    {
        // Also keeps the loop below from needing a piece before the first key.
        if (time <= keys[0].X)
            return keys[0].Y;
        for (var i = 1; i < keys.Length; i++)
        {
            // Skips on to the first key later than the time; that key and the one before it
            // enclose it.
            if (time >= keys[i].X)
                continue;
            var (from, to) = (keys[i - 1], keys[i]);
            var span = to.X - from.X;
            var t = (time - from.X) / span;
            var (t2, t3) = (t * t, t * t * t);
            // Slopes are per unit of time while t runs from 0 to 1, hence the factor span on both.
            return (2 * t3 - 3 * t2 + 1) * from.Y + (t3 - 2 * t2 + t) * span * from.Z
                + (3 * t2 - 2 * t3) * to.Y + (t3 - t2) * span * to.Z;
        }
        return keys[^1].Y;
    }

    public static Curve Parse(string text, IFormatProvider? provider = null)
    {
        switch (text.Trim().ToLowerInvariant())
        {
            case "linear": return Linear;
            case "smooth": return Smooth;
            case "out": return Out;
            case "in": return In;
            case "back": return Back;
        }
        var written = text.Split(',').Select(part => part.Split(' ', StringSplitOptions.RemoveEmptyEntries)).ToArray();
        if (written.Any(k => k.Length is not (2 or 3)))
            throw new FormatException($"expected keys such as \"0 0, 1 1\", found \"{text}\".");
        // NaN marks a slope that was not written, to be filled in below.
        var keys = written.Select(k => new Vector3(Number(k[0]), Number(k[1]), k.Length == 3 ? Number(k[2]) : float.NaN)).ToArray();
        for (var i = 0; i < keys.Length; i++)
        {
            // Equal times are refused too, since Evaluate divides by the distance between them.
            if (i > 0 && keys[i].X <= keys[i - 1].X)
                throw new FormatException($"the times of a curve rise, not so in \"{text}\".");
            if (!float.IsNaN(keys[i].Z))
                continue;
            // The slope runs from the key before to the key after, with the key itself standing in
            // at the ends. In "0 0, 0.7 1.1, 1 1" the middle key gets (1 - 0) / (1 - 0) = 1, the
            // last (1 - 1.1) / 0.3, about -0.33.
            var before = keys[Math.Max(0, i - 1)];
            var after = keys[Math.Min(keys.Length - 1, i + 1)];
            // A lone key is its own neighbour on both sides, and the next key's time is not
            // checked yet, so the difference may not be positive here.
            keys[i].Z = after.X > before.X ? (after.Y - before.Y) / (after.X - before.X) : 0;
        }
        return new Curve(keys);

        static float Number(string part) => ValueText.Numbers(part, 1)[0];
    }
}
