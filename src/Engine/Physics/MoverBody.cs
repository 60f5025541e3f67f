using System.Numerics;
using Jitter2.Collision.Shapes;
using Jitter2.Dynamics;

namespace Sixfold.Engine;

/// <summary>Stands for a walking character among the loose bodies, so that they bounce off it and are pushed aside.</summary>
internal sealed class MoverBody
{
    private readonly PhysicsModule physics;
    private readonly Jitter2.Dynamics.RigidBody core;
    private readonly Vector3 middle;

    public MoverBody(CharacterMover mover, PhysicsModule physics)
    {
        this.physics = physics;
        middle = new Vector3(0, mover.height / 2, 0);
        core = physics.Simulation.CreateRigidBody();
        core.Tag = mover;
        core.MotionType = MotionType.Kinematic;
        // A little slimmer than what walks: a body it merely stands beside is left in peace.
        var radius = Math.Max(0.01f, mover.radius - 0.02f);
        core.AddShape(new CapsuleShape(radius, Math.Max(0.01f, mover.height - 2 * mover.radius)), MassInertiaUpdateMode.Preserve);
    }

    public void Place(Vector3 feet) => core.Position = (feet + middle).ToJitter();

    public void Steer(Vector3 feet, float seconds) => BodyMotion.SteerTo(core, feet + middle, Quaternion.Identity, seconds);

    /// <summary>Moves the body to where other code has put the character, outside the simulation's steps.</summary>
    public void Lead(Vector3 feet, Vector3 velocity)
    {
        Place(feet);
        core.Velocity = velocity.ToJitter();
    }

    public void Release() => physics.Simulation.Remove(core);
}
