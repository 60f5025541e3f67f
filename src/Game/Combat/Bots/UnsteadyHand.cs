using System.Numerics;
using Sixfold.Engine;
using Sixfold.Game.Core;

namespace Sixfold.Game.Combat;

/// <summary>
/// By how much a bot misses. Its aim wanders from one mistake to the next, is coarse until it has found the target, and follows late when the
/// target changes direction.
/// </summary>
internal sealed class UnsteadyHand
{
    /// <summary>Seconds from one mistake to the next.</summary>
    private const float Tremor = 0.2f;

    /// <summary>Seconds after which the aim is on the target.</summary>
    private const float FindingTime = 0.9f;

    /// <summary>Factor on the mistakes of the first moment.</summary>
    private const float Coarseness = 2.5f;

    /// <summary>Seconds that the aim is behind a movement it hasn't followed yet.</summary>
    private const float Lateness = 0.12f;

    /// <summary>How quickly the aim takes up a new movement: the share of it per second, as in the first moment.</summary>
    private const float Learning = 3;

    /// <summary>Metres at which mistakes are as large as drawn: near targets slip out of sight, and far ones are aimed at with more care.</summary>
    private const float UsualDistance = 9;

    /// <summary>Seconds without aiming that lose the target.</summary>
    private const float Memory = 1;

    private SceneObject? target;
    private Vector2 mistake, nextMistake;
    private Vector3 seenAt, known, late;
    private float onTarget;
    private double lastAim, nextSlip;

    /// <returns>Metres off the target.</returns>
    /// <param name="own">The body that aims.</param>
    /// <param name="at">The target.</param>
    /// <param name="degrees">The largest mistake.</param>
    public Vector3 Miss(Transform own, SceneObject at, float degrees)
    {
        if (Time.Now >= nextSlip)
            (mistake, nextMistake, nextSlip) = (nextMistake, URandom.gameplay.insideUnitCircle * degrees, Time.Now + Tremor);
        Follow(at);
        var distance = Vector3.Distance(at.Transform.Position, own.Position);
        var off = Vector2.Lerp(nextMistake, mistake, Time.Until(nextSlip) / Tremor) * float.DegreesToRadians(1) * (distance + UsualDistance) / 2;
        var coarse = float.Lerp(Coarseness, 1, Math.Min(onTarget / FindingTime, 1));
        return (own.Right * off.X + Vector3.UnitY * off.Y) * coarse - late;
    }

    private void Follow(SceneObject at)
    {
        var (now, place) = (Time.Now, at.Transform.Position);
        var passed = (float)(now - lastAim);
        if (target != at || passed > Memory)
            (target, onTarget, known, late) = (at, 0, Vector3.Zero, Vector3.Zero);
        else if (passed > 0)
        {
            var velocity = (place - seenAt) / passed;
            known = Vector3.Lerp(known, velocity, Math.Min(passed * Learning, 1));
            late = (velocity - known) * Lateness;
            onTarget += passed;
        }
        (seenAt, lastAim) = (place, now);
    }
}
