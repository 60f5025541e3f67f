using Sixfold.Online.Movement;

namespace Sixfold.Game.Core;

/// <summary>
/// What a component adds to the copied movement of its object: look and flags. Both sides have to give each flag the
/// same meaning.
/// </summary>
public interface ICopiedMovement
{
    /// <summary>On the client that controls the object, every frame. Place, speed and yaw are filled in already.</summary>
    void WriteMovement(ref MovementState state);

    /// <summary>On the other clients, every frame. The object already stands in its place.</summary>
    void ReadMovement(in MovementState state);
}
