using System.Numerics;

namespace Sixfold.Engine;

/// <summary>
/// Keeps not-a-number and infinity out of the simulation, where one of them would spread to all it touches; also what would
/// become infinite when it is squared there.
/// </summary>
internal static class Finite
{
    private const float Most = 1e9f;

    public static bool Is(Vector3 v) => Is(v.X) && Is(v.Y) && Is(v.Z);

    public static bool Is(float number) => MathF.Abs(number) <= Most;

    public static bool Is(Quaternion q) => float.IsFinite(q.X) && float.IsFinite(q.Y) && float.IsFinite(q.Z) && float.IsFinite(q.W);

    /// <summary>False, with a line in the log, for what can't be used.</summary>
    public static bool Accept(Vector3 v, string what, object? of = null)
    {
        if (Is(v))
            return true;
        Log.Warning(of is null ? $"{what} {v} is no place or direction: ignored." : $"{what} {v} of {of} is no place or direction: ignored.");
        return false;
    }

    public static bool Accept(float number, string what, object? of = null)
    {
        if (Is(number))
            return true;
        Log.Warning(of is null ? $"{what} {number} is no number to work with: ignored." : $"{what} {number} of {of} is no number to work with: ignored.");
        return false;
    }
}
