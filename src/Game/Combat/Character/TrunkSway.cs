using System.Numerics;
using Sixfold.Engine;

namespace Sixfold.Game.Combat;

/// <summary>
/// Lets the trunk of a body live while its legs run: shoulders go against hips, the back bends with each landing, and the whole leans to
/// where it hurries, into turns, starts and stops too. The head stays upright. A gun that is held ready goes with the shoulder that it rests
/// against and rolls with it, or with the eye behind its sight, but always points where it shoots.
/// </summary>
internal sealed class TrunkSway(Animator body)
{
    /// <summary>How far the shoulders turn against the hips, and free arms swing, in parts of the hips' turn.</summary>
    private const float Against = 1.5f, Swing = 1.6f;

    /// <summary>How far the waist tilts with the hips, and the shoulders against them, in parts of the hips' tilt. Both together keep the head in its place.</summary>
    private const float WaistTilt = 4, ShoulderTilt = 2.15f;

    /// <summary>
    /// Degrees that the trunk leans for each metre a second to where it runs, as many to where it looks, so that nobody seems to fall over who
    /// runs aside or back, and for each that the body has yet to get used to.
    /// </summary>
    private const float Lean = 1.6f, Poise = 2.8f, Thrust = 2.6f;

    /// <summary>Degrees.</summary>
    private const float MostLean = 18;

    /// <summary>How fast a body gets used to its speed.</summary>
    private const float Habit = 5;

    /// <summary>Degrees that the back bends for each metre that the hips drop away below it.</summary>
    private const float Bend = 160;

    /// <summary>How far a gun rolls about its barrel, in parts of the hips' tilt.</summary>
    private const float Roll = 2;

    /// <summary>How much deeper than the hips a gun drops by its weight, in parts of their bounce, and metres of that at most.</summary>
    private const float Weight = 0.6f, MostBounce = 0.04f;

    /// <summary>Radians that the elbows of hands with a gun swing outward for each metre that the hips drop.</summary>
    private const float Give = 7;

    private readonly Transform? hips = body.Bone("Hips"), spine = body.Bone("Spine"), chest = body.Bone("Chest"), neck = body.Bone("Neck"), item = body.Bone("ItemRight");
    private readonly ArmReach? right = ArmReach.Find(body, "Right"), left = ArmReach.Find(body, "Left");
    private Spring height = new(2.4f, 0.5f) { Value = body.Bone("Hips")?.LocalPosition ?? Vector3.Zero };
    private Vector3 usual;

    /// <param name="velocity">Metres a second over the ground.</param>
    /// <param name="share">0 leaves the body as its clips have it.</param>
    /// <param name="ready">From 0, where the arms go with the shoulders, to 1, where the hands carry a gun level.</param>
    /// <param name="sighted">From 0, where a gun goes with the shoulder, to 1, where it stays before the eye.</param>
    /// <param name="isFree">The hands don't hold one thing together, so each arm swings for itself.</param>
    /// <param name="seconds">Since the last frame.</param>
    public void Move(Vector3 velocity, float share, float ready, float sighted, bool isFree, float seconds)
    {
        if (hips is null || spine is null || chest is null || neck is null || item is null || right is null || left is null)
            return;
        usual = Vector3.Lerp(usual, velocity, 1 - MathF.Exp(-Habit * seconds));
        height.Step(seconds, hips.LocalPosition);
        var dropped = Math.Clamp(height.Value.Y - hips.LocalPosition.Y, -MostBounce, MostBounce) * share;

        var turn = body.Transform.Rotation;
        var across = Vector3.Transform(Vector3.UnitX, hips.LocalRotation) * share;
        var ahead = Vector3.Transform(-Vector3.UnitZ, turn);
        var lean = (velocity * Lean + ahead * velocity.Length() * Poise + (velocity - usual) * Thrust) * share;
        lean *= Math.Min(1, MostLean / Math.Max(lean.Length(), 1));
        lean += ahead * Math.Max(0, dropped) * Bend;
        // Each of the two joints takes half of it.
        var both = Quaternion.Slerp(Quaternion.Identity, Laid(lean) * About(turn, Vector3.UnitY, across.Z * Against), 0.5f);

        var (inRight, inLeft, shoulder, head) = (right.Hand, left.Hand, right.Shoulder, (neck.Position, neck.Rotation));
        var roll = Quaternion.CreateFromAxisAngle(item.Forward, across.Y * Roll * (1 - sighted));
        spine.Rotation = About(turn, Vector3.UnitZ, across.Y * WaistTilt) * both * spine.Rotation;
        chest.Rotation = About(turn, Vector3.UnitZ, -across.Y * (WaistTilt + ShoulderTilt)) * both * chest.Rotation;
        neck.Rotation = head.Rotation;
        if (isFree)
        {
            right.Swing(About(turn, Vector3.UnitX, across.Z * Swing));
            left.Swing(About(turn, Vector3.UnitX, -across.Z * Swing));
        }
        var way = Vector3.Lerp(right.Shoulder - shoulder - new Vector3(0, dropped * Weight, 0), neck.Position - head.Position, sighted);
        left.Carry((inRight.Position + Vector3.Transform(inLeft.Position - inRight.Position, roll), roll * inLeft.Rotation), way, ready, -dropped * Give);
        right.Carry((inRight.Position, roll * inRight.Rotation), way, ready, dropped * Give);
    }

    /// <summary>The turn that lays something upright over into a direction, by as many degrees as this is long.</summary>
    private static Quaternion Laid(Vector3 degrees)
    {
        var length = degrees.Length();
        return length < 0.01f ? Quaternion.Identity : Quaternion.CreateFromAxisAngle(Vector3.Cross(Vector3.UnitY, degrees) / length, float.DegreesToRadians(length));
    }

    /// <summary>A turn by radians about an axis of something that is itself turned.</summary>
    private static Quaternion About(Quaternion turn, Vector3 axis, float angle) => Quaternion.CreateFromAxisAngle(Vector3.Transform(axis, turn), angle);
}
