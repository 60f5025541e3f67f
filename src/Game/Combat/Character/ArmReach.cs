using System.Numerics;
using Sixfold.Engine;

namespace Sixfold.Game.Combat;

/// <summary>An arm whose hand stays where it is wanted while the shoulder moves.</summary>
internal sealed class ArmReach(Transform upper, Transform lower, Transform hand)
{
    /// <summary>Of the arm's length: an arm is never quite straight.</summary>
    private const float Longest = 0.985f;

    /// <summary>Where the hand is, and how it is turned.</summary>
    public (Vector3 Position, Quaternion Rotation) Hand => (hand.Position, hand.Rotation);

    /// <summary>Where the arm begins.</summary>
    public Vector3 Shoulder => upper.Position;

    /// <summary>Null when the body has no such arm.</summary>
    /// <param name="body">Whose arm it is.</param>
    /// <param name="side">"Left" or "Right".</param>
    public static ArmReach? Find(Animator body, string side) =>
        body.Bone(side + "UpperArm") is { } upper && body.Bone(side + "LowerArm") is { } lower && body.Bone(side + "Hand") is { } hand ? new(upper, lower, hand) : null;

    /// <summary>Brings the hand to where it was, carried along by a way.</summary>
    /// <param name="was">An earlier <see cref="Hand"/>.</param>
    /// <param name="way">Metres in the world.</param>
    /// <param name="share">0 leaves the arm as it is.</param>
    /// <param name="give">Radians that the elbow swings about the line from shoulder to hand, against the clock as the shoulder sees it.</param>
    public void Carry((Vector3 Position, Quaternion Rotation) was, Vector3 way, float share, float give)
    {
        if (share <= 0)
            return;
        var turn = Quaternion.Slerp(hand.Rotation, was.Rotation, share);
        var (shoulder, elbow, from) = (upper.Position, lower.Position, hand.Position);
        var to = Vector3.Lerp(from, was.Position + way, share) - shoulder;
        var (inner, outer) = (elbow - shoulder, from - elbow);
        var missing = to.Length() / (inner.Length() + outer.Length()) - Longest;
        if (missing > 0)
        {
            // The shoulder gives what the arm lacks.
            upper.Position += to * missing;
            to *= 1 - missing;
        }
        // The elbow opens until the hand is as far away as it has to be; then the whole arm swings there.
        var axis = Vector3.Cross(outer, -inner);
        if (axis.LengthSquared() > 1e-8f)
        {
            var (a, b) = (inner.Length(), outer.Length());
            var reach = to.Length();
            var now = MathF.Acos(Math.Clamp(Vector3.Dot(outer, -inner) / (a * b), -1, 1));
            var wanted = MathF.Acos(Math.Clamp((a * a + b * b - reach * reach) / (2 * a * b), -1, 1));
            lower.Rotation = Quaternion.CreateFromAxisAngle(Vector3.Normalize(axis), now - wanted) * lower.Rotation;
        }
        upper.Rotation = Quaternion.CreateFromAxisAngle(Vector3.Normalize(to), -give * share) * Between(hand.Position - upper.Position, to) * upper.Rotation;
        hand.Rotation = turn;
    }

    /// <summary>Turns the whole arm in its shoulder.</summary>
    public void Swing(Quaternion turn) => upper.Rotation = turn * upper.Rotation;

    /// <summary>The shortest turn from one direction to another.</summary>
    private static Quaternion Between(Vector3 from, Vector3 to) =>
        Quaternion.Normalize(new Quaternion(Vector3.Cross(from, to), Vector3.Dot(from, to) + from.Length() * to.Length()));
}
