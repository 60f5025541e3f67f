using System.Numerics;
using Sixfold.Engine;
using Sixfold.Game.Data;

namespace Sixfold.Game.Combat;

/// <summary>
/// Turns the body that others see from the waist up first. When the character stands, its feet stay where they are until it has turned too
/// far, and then step after it. When it runs, they point where it runs. For a throw it stands sideways.
/// </summary>
public sealed class SeparationBodyAnim : Component
{
    /// <summary>Metres a second from which on the feet turn soonest.</summary>
    public float MaxVelocity = 1.2f;

    /// <summary>Degrees that the feet stay behind at rest.</summary>
    public float MaxHorAngle = 50;

    /// <summary>The same at <see cref="MaxVelocity"/> and above.</summary>
    public float MinHorAngle;

    /// <summary>Degrees a second at which the feet step after a turn.</summary>
    public float stepSpeed = 260;

    /// <summary>A turn of more degrees than this in one frame means that the character was put there.</summary>
    private const float Jump = 100;

    /// <summary>Degrees of difference at which the feet have caught up.</summary>
    private const float Arrived = 4;

    /// <summary>Degrees by which the feet turn away for a throw.</summary>
    private const float Sideways = 45;

    /// <summary>How fast the character takes the stance for a throw and leaves it: a throw lasts half a second.</summary>
    private const float Haste = 18;

    /// <summary>Degrees from straight aside within which the character begins to run sideways, and beyond which it no longer does.</summary>
    private const float BeginsAside = 25, EndsAside = 40;

    /// <summary>How fast the legs turn to another way.</summary>
    private const float LegHaste = 12;

    /// <summary>How much of the hips' swing with each step doesn't reach a gun that is held ready.</summary>
    private const float Steadiness = 0.85f;

    /// <summary>Seconds after a shot before a sprinter lets the gun swing again.</summary>
    private const float Calm = 0.8f;

    private CharacterLocomotion? character;
    private Inventory? inventory;
    private AnimatorMonitor? monitor;
    private Animator? body;
    private Transform? spine, chest;
    private TrunkSway? sway;
    private float feet, lead, twist, throwing, steady, sighted, alive;
    private bool isStepping, isAside;

    /// <summary>In which direction the feet turn on the spot: 1 to the right, -1 to the left, 0 when they don't.</summary>
    public int Turn { get; private set; }

    protected override void OnCreate() => (character, monitor, inventory) = (Get<CharacterLocomotion>(), Get<AnimatorMonitor>(), Get<Inventory>());

    protected override void OnEnable() => (feet, lead, twist, throwing, steady, sighted, alive, isStepping, isAside, Turn) = (character?.Yaw ?? 0, 0, 0, 0, 0, 0, 0, false, false, 0);

    /// <summary>Runs late in the frame, after the animation has set the pose.</summary>
    protected override void OnLateFrame()
    {
        if (character is null || monitor?.body is not { } shown || !shown.Exists())
            return;
        if (shown != body)
            (body, spine, chest, sway) = (shown, shown.Bone("Spine"), shown.Bone("Chest"), new TrunkSway(shown));
        var isThrowing = !character.IsDead && inventory?.Held?.weaponClass == WeaponClass.Grenade;
        throwing = float.Lerp(throwing, isThrowing ? 1 : 0, 1 - MathF.Exp(-Haste * Time.Delta));
        if (character.IsDead)
            // A falling body straightens.
            twist *= MathF.Exp(-12 * Time.Delta);
        else
            Follow(character.Yaw, character.Velocity with { Y = 0 });
        body.Transform.LocalRotation = Quaternion.CreateFromAxisAngle(Vector3.UnitY, float.DegreesToRadians(-float.Lerp(Behind - lead, Sideways, throwing)));
        var hasGun = inventory?.Held?.Action is ShootableWeapon;
        var isReady = hasGun && !character.IsDead && (!character.IsSprinting || Time.Since(monitor.UsedAt) < Calm);
        steady = float.Lerp(steady, isReady ? Steadiness : 0, 1 - MathF.Exp(-LegHaste * Time.Delta));
        spine?.Rotation = Quaternion.Slerp(spine.Rotation, body.Transform.Rotation * spine.LocalRotation, steady);
        Twist(spine);
        Twist(chest);
        sighted = float.Lerp(sighted, character.IsAiming ? 1 : 0, 1 - MathF.Exp(-LegHaste * Time.Delta));
        alive = float.Lerp(alive, character.IsDead ? 0 : 1, 1 - MathF.Exp(-LegHaste * Time.Delta));
        sway?.Move(character.Velocity with { Y = 0 }, alive, steady / Steadiness, sighted, !hasGun, Time.Delta);
    }

    /// <summary>Degrees that the feet still have to turn.</summary>
    private float Behind => MathF.IEEERemainder(character!.Yaw - feet, 360);

    private void Follow(float yaw, Vector3 velocity)
    {
        var behind = Behind;
        if (MathF.Abs(behind) > Jump)
            (feet, behind, isStepping) = (yaw, 0, false);
        var allowed = float.Lerp(MaxHorAngle, MinHorAngle, Math.Min(1, velocity.Length() / MaxVelocity));
        isStepping = MathF.Abs(behind) > (isStepping ? Arrived : allowed);
        Turn = isStepping && allowed > MaxHorAngle / 2 ? -MathF.Sign(behind) : 0;
        if (isStepping)
        {
            // In a quick turn the feet can't step fast enough, and are dragged along.
            var step = Math.Max(stepSpeed * Time.Delta, MathF.Abs(behind) - MaxHorAngle);
            feet += MathF.CopySign(Math.Min(step, MathF.Abs(behind)), behind);
        }
        lead = float.Lerp(lead, Lead(yaw, velocity), 1 - MathF.Exp(-LegHaste * Time.Delta));
        twist = float.Lerp(Behind - lead, Sideways, throwing);
    }

    /// <summary>
    /// Degrees that the legs turn to the left, so that one of the four clips for running (ahead, back, left and right) fits the direction of
    /// movement. A mixture of two clips has too short steps, and the feet would slide.
    /// </summary>
    private float Lead(float yaw, Vector3 velocity)
    {
        if (velocity.Length() < MaxVelocity / 2)
            return 0;
        var way = MathF.IEEERemainder(float.RadiansToDegrees(MathF.Atan2(-velocity.X, -velocity.Z)) - yaw, 360);
        var fromAside = MathF.Abs(way) - 90;
        isAside = MathF.Abs(fromAside) < (isAside ? EndsAside : BeginsAside);
        return isAside ? MathF.CopySign(fromAside, way * fromAside) : MathF.IEEERemainder(way, 180);
    }

    /// <summary>Turns one of the two joints that share the twist.</summary>
    private void Twist(Transform? joint)
    {
        if (joint is not null && MathF.Abs(twist) > 0.1f)
            joint.Rotation = Quaternion.CreateFromAxisAngle(Vector3.UnitY, float.DegreesToRadians(twist / 2)) * joint.Rotation;
    }
}
