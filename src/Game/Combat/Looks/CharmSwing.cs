using System.Numerics;
using Sixfold.Engine;

namespace Sixfold.Game.Combat;

/// <summary>Lets a charm swing below its ring as one piece, which costs next to nothing.</summary>
public sealed class CharmSwing : Component
{
    private const float Length = 0.05f;
    private const float Gravity = 9.81f;

    /// <summary>Of the speed, that the air takes a second.</summary>
    private const float Drag = 3.5f;

    /// <summary>Metres a second that one frame may throw it by: a weapon also gets from place to place without moving.</summary>
    private const float HardestThrow = 0.35f;

    /// <summary>Cosine of how far it may swing from where it hangs on an upright weapon: it must not pass through it.</summary>
    private const float Widest = 0.5f;

    /// <summary>Longer steps would drive so short a pendulum ever higher.</summary>
    private const float Step = 1 / 120f;

    private Vector3 lastRing, lastPace;

    /// <summary>Where its weight is and how fast it moves, seen from the ring.</summary>
    private Vector3 weight, speed;

    protected override void OnEnable() => (lastRing, lastPace, weight, speed) = (Transform.Position, Vector3.Zero, -Vector3.UnitY, Vector3.Zero);

    /// <summary>After the hands have moved the weapon.</summary>
    protected override void OnLateFrame()
    {
        if (Transform.Parent is not { } place || Time.Delta <= 0)
            return;
        var pace = (Transform.Position - lastRing) / Time.Delta;
        var thrown = lastPace - pace;
        (lastRing, lastPace) = (Transform.Position, pace);
        speed += thrown.Length() > HardestThrow ? Vector3.Normalize(thrown) * HardestThrow : thrown;
        var below = -place.Up;
        for (var left = Math.Min(Time.Delta, 0.1f); left > 0; left -= Step)
            Swing(Math.Min(left, Step), below);
        Transform.Rotation = Turn(below, weight) * place.Rotation;
    }

    private void Swing(float seconds, Vector3 below)
    {
        speed = (speed - Vector3.UnitY * (Gravity * seconds)) * (1 - Drag * seconds);
        var next = Vector3.Normalize(weight * Length + speed * seconds);
        var depth = Vector3.Dot(next, below);
        if (depth < Widest)
            next = below * Widest + Vector3.Normalize(next - below * depth) * MathF.Sqrt(1 - Widest * Widest);
        speed = (next - weight) * (Length / seconds);
        weight = next;
    }

    /// <summary>The shortest turn from one direction to another, which must not be opposite.</summary>
    private static Quaternion Turn(Vector3 from, Vector3 to) =>
        Quaternion.Normalize(new Quaternion(Vector3.Cross(from, to), 1 + Vector3.Dot(from, to)));
}
