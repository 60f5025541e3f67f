using Sixfold.Online.Movement;

namespace Sixfold.Game.Core;

/// <summary>
/// What a component adds to the copied movement of its object: speed, look, flags and animation parameters.
/// Both sides have to give each flag and value the same meaning.
/// </summary>
public interface ICopiedMovement
{
    /// <summary>On the client that controls the object, every frame. Place, speed and yaw are filled in already.</summary>
    void WriteMovement(ref MovementState state);

    /// <summary>On the other clients, every frame. The object already stands in its place.</summary>
    void ReadMovement(in MovementState state);
}
