using System.Numerics;

namespace Sixfold.Engine;

/// <summary>Turns its object by dragging beside the interface: a showcase for models, or an arm that carries a camera.</summary>
public sealed class DragOrbit : Component
{
    private Vector2 speed;
    private Vector2 angles;

    /// <summary>Degrees of yaw and pitch it begins with and goes back to.</summary>
    public Vector2 start;

    /// <summary>Where it turns to smoothly after a reset, in degrees of yaw; null leaves it at the start.</summary>
    public float? turnTo;

    public float minPitch = -30;

    public float maxPitch = 60;

    /// <summary>For one reference pixel of dragging.</summary>
    public float degreesPerPixel = 0.25f;

    /// <summary>How fast it comes to rest after a throw; larger is sooner.</summary>
    public float damping = 5;

    /// <summary>Yaw and pitch in degrees.</summary>
    public Vector2 Angles
    {
        get => angles;
        set
        {
            Tween.Stop(this);
            speed = Vector2.Zero;
            Turn(value);
        }
    }

    public void Reset()
    {
        Angles = start;
        if (turnTo is { } yaw)
            Tween.Value(this, start.X, yaw, 0.8f, x => Turn(new Vector2(x, angles.Y)), Ease.InOutCubic);
    }

    protected internal override void OnEnable() => Reset();

    protected internal override void OnFrame()
    {
        var seconds = World.Clock.UnscaledDelta;
        foreach (var finger in Input.Fingers)
        {
            if (finger.BeganOverUi)
                continue;
            if (finger.Delta != Vector2.Zero)
                Tween.Stop(this);
            var way = finger.Delta * degreesPerPixel;
            Turn(angles + way with { Y = -way.Y });
            speed = seconds > 0 ? Vector2.Lerp(speed, new Vector2(way.X, -way.Y) / seconds, 0.5f) : speed;
            return;
        }
        if (speed.LengthSquared() < 0.01f)
            return;
        Turn(angles + speed * seconds);
        speed *= MathF.Exp(-damping * seconds);
    }

    private void Turn(Vector2 to)
    {
        angles = new Vector2(to.X % 360, Math.Clamp(to.Y, minPitch, maxPitch));
        Transform.LocalAngles = new Vector3(angles.Y, angles.X, 0);
    }
}
