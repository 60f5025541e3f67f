using Sixfold.Engine;

namespace Sixfold.Game.Combat;

/// <summary>A part of a body that takes more or less harm than the rest.</summary>
public sealed class Hitbox
{
    /// <summary>Hits here count as head shots and take the weapon's factor for them.</summary>
    public bool _isHead;

    public Collider? Collider;
    public float DamageMultiplier = 1;
}
