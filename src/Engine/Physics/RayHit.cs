using System.Numerics;

namespace Sixfold.Engine;

/// <summary>Where a ray or a moved shape meets a collider.</summary>
public readonly struct RayHit(Collider collider, Vector3 point, Vector3 normal, float distance)
{
    public Collider Collider => collider;

    public SceneObject Object => collider.Owner;

    /// <summary>The body the collider is a part of; null for what stands still.</summary>
    public RigidBody? Body => collider.Body;

    public Vector3 Point => point;

    /// <summary>Away from the surface, length 1.</summary>
    public Vector3 Normal => normal;

    /// <summary>Way until the touch, in metres.</summary>
    public float Distance => distance;
}
