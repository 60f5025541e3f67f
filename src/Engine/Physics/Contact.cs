using System.Numerics;

namespace Sixfold.Engine;

/// <summary>A touch of two solid things, as seen by one of them.</summary>
/// <param name="Object">The other side's object.</param>
/// <param name="Collider">The other side's collider; null for a walking character.</param>
/// <param name="Normal">From the other side towards this one.</param>
public readonly record struct Contact(SceneObject Object, Collider? Collider, Vector3 Point, Vector3 Normal)
{
    public RigidBody? Body => Collider?.Body;
}
