using System.Numerics;
using Sixfold.Engine;

namespace Sixfold.Game.Arsenal;

/// <summary>Turns what hangs below it as a finger drags it, and lets it run on for a moment.</summary>
public sealed class OrbitRotator : Component
{
    /// <summary>Degrees that a finger turns it by on one reference pixel.</summary>
    public float sensitivity = 0.3f;

    /// <summary>How fast it comes to rest: what is left of its speed after a second is e^-damping.</summary>
    public float damping = 5;

    /// <summary>How far it tips towards and away from the viewer, in degrees.</summary>
    public float pitchLimit = 55;

    /// <summary>After a reset.</summary>
    public float startPitch;

    /// <summary>About the upright axis, after a reset.</summary>
    public float startAngle;

    /// <summary>Turns there by itself after a reset; the start angle leaves it where it is.</summary>
    public float jumpAngle;

    /// <summary>Seconds for that.</summary>
    public float jumpTime = 0.7f;

    /// <summary>Seconds in which it turns once around by itself, until a finger takes it; 0 stands still.</summary>
    public float lap;

    private Vector2 speed, dragged;
    private float pitch, yaw;
    private bool isSwinging;

    /// <summary>Seconds that it has turned by itself; null once a finger took it.</summary>
    private float? turning = 0;

    /// <summary>As it stands after a reset, without any tipping.</summary>
    public Quaternion StartRotation => Angles.ToRotation(new Vector3(0, startAngle, 0));

    /// <summary>Degrees that it has turned by itself: slowly past its sides, quickly past its ends, where a gun is thin.</summary>
    private float OwnTurn
    {
        get
        {
            var angle = lap > 0 ? (turning ?? 0) * MathF.Tau / lap : 0;
            return float.RadiansToDegrees(isSwinging ? 0.8f * MathF.Sin(angle) : angle - 0.35f * MathF.Sin(2 * angle));
        }
    }

    /// <param name="way">Reference pixels: x to the right, y up.</param>
    public void Drag(Vector2 way)
    {
        Tween.Stop(this);
        yaw += OwnTurn;
        turning = null;
        dragged += way * sensitivity;
    }

    public void ResetRotation()
    {
        Tween.Stop(this);
        (speed, dragged, pitch, yaw, turning, isSwinging) = (Vector2.Zero, Vector2.Zero, startPitch, startAngle, 0, false);
        Show();
        if (jumpAngle != startAngle && IsActiveAndEnabled)
            Tween.Value(this, startAngle, jumpAngle, jumpTime, angle => yaw = angle, Ease.OutCubic);
    }

    /// <summary>Until a reset it swings to and fro about its start angle instead of turning around: for what is empty from behind.</summary>
    public void Swing()
    {
        Tween.Stop(this);
        (yaw, isSwinging) = (startAngle, true);
    }

    protected override void OnCreate() => (pitch, yaw) = (startPitch, startAngle);

    protected override void OnFrame()
    {
        var seconds = Time.Delta;
        if (seconds <= 0)
            return;
        // Under the finger it goes along exactly; let go, it keeps its last speed.
        if (dragged != Vector2.Zero)
            speed = dragged / seconds;
        else
            speed *= MathF.Exp(-damping * seconds);
        dragged = Vector2.Zero;
        if (lap > 0)
            turning = (turning + seconds) % lap;
        yaw += speed.X * seconds;
        pitch = Math.Clamp(pitch - speed.Y * seconds, -pitchLimit, pitchLimit);
        Show();
    }

    private void Show() =>
        Transform.LocalRotation = Quaternion.CreateFromAxisAngle(Vector3.UnitX, float.DegreesToRadians(pitch)) * Quaternion.CreateFromAxisAngle(Vector3.UnitY, float.DegreesToRadians(yaw + OwnTurn));
}
