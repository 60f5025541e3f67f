using System.Numerics;
using Sixfold.Engine;

namespace Sixfold.Game.Combat;

/// <summary>Tells what bare hands get at.</summary>
internal static class Touch
{
    /// <summary>How high above the feet the hands strike by themselves, and at least and at most, in metres.</summary>
    private const float Shoulders = 1.4f, Lowest = 0.3f, Highest = 2.6f;

    /// <summary>Where a body can be hit, above what it stands on in metres.</summary>
    private const float Shins = 0.3f, Neck = 1.5f;

    /// <summary>Metres. Whoever jumps is hit as if he stood, or hopping on a crate would save him.</summary>
    private const float Hop = 1.1f;

    /// <summary>
    /// Whether the hands of one body get at another: also at the legs of who stands on a crate, but not through a wall, nor up to a roof.
    /// </summary>
    /// <param name="body">Whose hands.</param>
    /// <param name="other">The other body.</param>
    /// <param name="reach">Metres over the ground.</param>
    public static bool CanTouch(this Transform body, Transform other, float reach) => CanTouch(body.Position, other, reach);

    /// <inheritdoc cref="CanTouch(Transform, Transform, float)"/>
    /// <param name="hands">Where the first body would stand.</param>
    /// <param name="other">The other body.</param>
    /// <param name="reach">Metres over the ground.</param>
    public static bool CanTouch(Vector3 hands, Transform other, float reach)
    {
        var target = other.Position;
        if (new Vector2(target.X - hands.X, target.Z - hands.Z).LengthSquared() > reach * reach)
            return false;
        target = other.FindFooting();
        var height = Math.Clamp(hands.Y + Shoulders, target.Y + Shins, target.Y + Neck);
        if (height < hands.Y + Lowest || height > hands.Y + Highest)
            return false;
        hands.Y = target.Y = height;
        return !Physics.LineCast(hands, target, out _, Solid(other));
    }

    /// <summary>What a body stands on, or will after a hop.</summary>
    public static Vector3 FindFooting(this Transform body)
    {
        var feet = body.Position;
        // On an edge there may be nothing right below him.
        if (body.Owner.Get<CharacterMover>() is { IsGrounded: true })
            return feet;
        return Physics.RayCast(feet + new Vector3(0, 0.1f, 0), -Vector3.UnitY, out var ground, Hop + 0.1f, Solid(body)) ? feet with { Y = ground.Point.Y } : feet;
    }

    private static int Solid(Transform body) => body.World.Content.LayerMask("Map", "Props");
}
