using System.Numerics;
using Sixfold.Engine;

namespace Sixfold.Game.Combat;

/// <summary>
/// A stick that floats to the finger: it says where to walk, and pushed all the way ahead it sprints. The keys that walk push it too.
/// </summary>
public sealed class JoystickController : VirtualAxis
{
    public CanvasGroup? joystickCanvasGroup;

    /// <summary>Stands there instead, and names the keys, while the player uses those.</summary>
    public CanvasGroup? keySign;

    /// <summary>The knob.</summary>
    public RectTransform? stick;

    /// <summary>A finger to the right of it or above it is for other controls.</summary>
    public RectTransform? topRightCorner;

    /// <summary>Opacity while it rests, and that of the sign.</summary>
    public float hideAlpha = 0.3f, signAlpha = 0.6f;

    /// <summary>How far the knob goes, in reference pixels.</summary>
    public float range = 35;

    /// <summary>Change of the opacity, a second.</summary>
    public float changeStateSpeed = 2;

    public float returnToOriginalSpeed = 10;

    /// <summary>A smaller movement counts as none.</summary>
    public float deathZone = 0.1f;

    /// <summary>Degrees from straight ahead within which the character sprints.</summary>
    public float ToleranceAngle = 45;

    /// <summary>How far the stick has to be pushed for a sprint.</summary>
    public float MinMagnitude = 0.95f;

    private Finger? _finger;
    private Vector3 _originalPosition;
    private bool hasOriginalPosition;

    /// <summary>-1 to 1, more is ahead.</summary>
    public float VerticalInput { get; private set; }

    /// <summary>-1 to 1, more is to the right.</summary>
    public float HorizontalInput { get; private set; }

    private Transform? Base => joystickCanvasGroup?.Transform;

    public override float GetAxis(string name)
    {
        var keys = Manager?.Keys?.Walk ?? Vector2.Zero;
        if (name == m_HorizontalInputName)
            return keys != Vector2.Zero ? keys.X : IsPressed ? HorizontalInput : 0;
        return keys != Vector2.Zero ? keys.Y : IsPressed ? VerticalInput : 0;
    }

    protected override void OnEnable()
    {
        base.OnEnable();
        if (!hasOriginalPosition && Base is not null)
            (_originalPosition, hasOriginalPosition) = (Base.LocalPosition, true);
        var input = World.Module<InputModule>();
        input.FingerDown += OnFingerDown;
        input.FingerUp += OnFingerUp;
    }

    protected override void OnDisable()
    {
        var input = World.Module<InputModule>();
        input.FingerDown -= OnFingerDown;
        input.FingerUp -= OnFingerUp;
        _finger = null;
        (HorizontalInput, VerticalInput) = (0, 0);
        base.OnDisable();
    }

    protected override void OnFrame()
    {
        if (joystickCanvasGroup is null || stick is null || Base is not { } ground)
            return;
        var keys = Manager?.Keys?.Walk ?? Vector2.Zero;
        var isUsed = _finger is not null && IsPressed;
        var isTouched = isUsed || World.Module<InputModule>().IsTouched;
        joystickCanvasGroup.Alpha = Approach(joystickCanvasGroup.Alpha, isUsed ? 1 : isTouched ? hideAlpha : 0, changeStateSpeed * Time.Delta);
        keySign?.Alpha = Approach(keySign.Alpha, isTouched ? 0 : signAlpha, changeStateSpeed * Time.Delta);
        if (isUsed)
            Follow(_finger!.Position, ground, stick);
        else
            Rest(keys, ground, stick);
        Sprint(keys);
    }

    private void Follow(Vector2 finger, Transform ground, RectTransform knob)
    {
        var middle = new Vector2(ground.Position.X, ground.Position.Y);
        var way = finger - middle;
        if (way.Length() > range)
            way = Vector2.Normalize(way) * range;
        knob.Position = new Vector3(middle + way, knob.Position.Z);
        (HorizontalInput, VerticalInput) = (Live(way.X / range), Live(way.Y / range));
    }

    private void Rest(Vector2 keys, Transform ground, RectTransform knob)
    {
        (HorizontalInput, VerticalInput) = (keys.X, keys.Y);
        var way = keys == Vector2.Zero ? Vector2.Zero : Vector2.Normalize(keys) * range;
        knob.Position = new Vector3(ground.Position.X + way.X, ground.Position.Y + way.Y, knob.Position.Z);
        ground.LocalPosition = Vector3.Lerp(ground.LocalPosition, _originalPosition, Math.Min(1, returnToOriginalSpeed * Time.Delta));
    }

    private void Sprint(Vector2 keys)
    {
        if (Manager?.Locomotion is not { } character || character.GetAbility<SpeedChange>() is not { } sprint || character.IsActive<RailMovement>())
            return;
        var isWanted = keys != Vector2.Zero ? keys.Y > 0 && Manager.Keys is { IsSprinting: true } : IsPushedAhead;
        try
        {
            if (isWanted)
                sprint.Start();
            else
                sprint.Stop();
        }
        catch (Exception error)
        {
            Log.Error($"Error with call SpeedChange {error} character {character.Owner.Name}");
        }
    }

    private bool IsPushedAhead
    {
        get
        {
            var push = new Vector2(HorizontalInput, VerticalInput);
            return push.Length() > MinMagnitude && MathF.Atan2(MathF.Abs(push.X), push.Y) < float.DegreesToRadians(ToleranceAngle);
        }
    }

    private float Live(float value) => MathF.Abs(value) <= deathZone ? 0 : value;

    private static float Approach(float from, float to, float step) => from < to ? Math.Min(to, from + step) : Math.Max(to, from - step);

    private void OnFingerDown(Finger finger)
    {
        if (_finger is not null || topRightCorner is null || Base is not { } ground)
            return;
        var corner = topRightCorner.Position;
        if (finger.Position.X > corner.X || finger.Position.Y > corner.Y)
            return;
        _finger = finger;
        ground.Position = new Vector3(finger.Position, ground.Position.Z);
    }

    private void OnFingerUp(Finger finger)
    {
        if (_finger == finger)
            _finger = null;
    }
}
