using System.Numerics;
using Sixfold.Engine;

namespace Sixfold.Game.Ui;

/// <summary>Turns its object about the upright axis. Only for whoever builds on the game, which itself uses <c>ClipPlayer</c>.</summary>
public sealed class RotateObjectSimple : Component
{
    /// <summary>Degrees a second.</summary>
    public float speed = 1;

    protected override void OnFrame() => Transform.Rotate(Vector3.UnitY, speed * World.Clock.Delta, aboutWorldAxis: true);
}
