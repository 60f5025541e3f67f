using System.Numerics;

namespace Sixfold.Game.Combat;

/// <summary>
/// Swings back to rest after it was pushed. It moves the same however long the frames are, which learned recoil depends on.
/// </summary>
/// <param name="frequency">Swings in a second if nothing slowed it.</param>
/// <param name="damping">Above 0; from 1 on it comes back without swinging over.</param>
public struct Spring(float frequency, float damping)
{
    public Vector3 Value;

    /// <summary>Units a second.</summary>
    public Vector3 Velocity;

    /// <summary>One second later it would be there, if nothing held it.</summary>
    public void Push(Vector3 impulse) => Velocity += impulse;

    public void Stop() => (Value, Velocity) = (Vector3.Zero, Vector3.Zero);

    /// <summary>Moves on towards a place.</summary>
    public void Step(float seconds, Vector3 rest = default)
    {
        if (seconds <= 0)
            return;
        // The exact solution of the damped swing. Just below 1 it is that without swing, to the eye.
        var loss = Math.Min(damping, 0.999f);
        var turn = 2 * MathF.PI * frequency;
        var swing = turn * MathF.Sqrt(1 - loss * loss);
        var decay = MathF.Exp(-loss * turn * seconds);
        var (sin, cos) = MathF.SinCos(swing * seconds);
        var away = Value - rest;
        var side = (Velocity + loss * turn * away) / swing;
        Value = rest + decay * (away * cos + side * sin);
        Velocity = decay * (swing * (side * cos - away * sin) - loss * turn * (away * cos + side * sin));
    }
}
