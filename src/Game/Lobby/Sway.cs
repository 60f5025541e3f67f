using System.Numerics;
using Sixfold.Engine;

namespace Sixfold.Game.Lobby;

/// <summary>Moves in a light wind. Parts that hang on each other and follow with a delay make a flag.</summary>
public sealed class Sway : Component
{
    public Vector3 axis = Vector3.UnitY;

    /// <summary>To each side.</summary>
    public float degrees = 5;

    /// <summary>Seconds there and back.</summary>
    public float period = 2.4f;

    /// <summary>Seconds that it is behind the others.</summary>
    public float delay;

    private Quaternion rest;

    protected override void OnCreate() => rest = Transform.LocalRotation;

    protected override void OnFrame()
    {
        var time = (Time.Now - delay) * Math.Tau / period;
        // A second, slower wave keeps it from ticking like a clock.
        var angle = degrees * (float)(0.75 * Math.Sin(time) + 0.25 * Math.Sin(time * 0.37 + 1));
        Transform.LocalRotation = rest * Quaternion.CreateFromAxisAngle(axis, float.DegreesToRadians(angle));
    }
}
