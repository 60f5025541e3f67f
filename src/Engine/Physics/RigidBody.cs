namespace Sixfold.Engine;

/// <summary>Lets physics move the object: weight, pushes, joints. Its shape is the colliders on it and below.</summary>
public sealed class RigidBody : Component
{
    /// <summary>Kilograms.</summary>
    [Authored]
    public float Mass { get; set; } = 1;

    /// <summary>How fast motion fades by itself, a second.</summary>
    [Authored]
    public float Drag { get; set; }

    [Authored]
    public float AngularDrag { get; set; } = 0.05f;

    [Authored]
    public bool UsesGravity { get; set; } = true;

    /// <summary>Follows its object as code or animation moves it, and pushes others without being pushed.</summary>
    [Authored]
    public bool IsKinematic { get; set; }
}
