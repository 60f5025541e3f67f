namespace Sixfold.Engine;

/// <summary>
/// The solid shape of an object. It follows its object, on that object's layer. Colliders below a <see cref="RigidBody"/>
/// make up its shape; all others stand still unless somebody moves them.
/// </summary>
public abstract class Collider : Component
{
    /// <summary>Lets everything through and only tells who is inside, by <see cref="ITriggerListener"/>.</summary>
    [Authored]
    public bool IsTrigger { get; set; }
}
