using System.Numerics;

namespace Sixfold.Engine;

/// <summary>
/// Lets an object walk: an upright capsule with its feet at the object's place. It climbs steps and slopes, slides along walls, jumps,
/// falls, and gives way to other walkers. It moves in fixed steps and is drawn evenly between them; setting the object's place puts it
/// there at once. Rays pass through it: they hit the colliders that hang below.
/// </summary>
public sealed class CharacterMover : Component, IWalker
{
    private PhysicsModule? physics;
    private CharacterWalk? walk;
    private MoverBody? body;
    private Vector2 input;
    private Vector3 guidance;
    private Vector3 previous, drawn, drawnLocal;
    private float lift, previousLift;
    private bool isWriting;
    private bool isPlacedAnew;
    private float? landing;

    /// <summary>At which it was led last.</summary>
    private Vector3 momentum;

    /// <summary>Half the capsule's width.</summary>
    public float radius = 0.3f;

    public float height = 1.8f;

    /// <summary>The highest step taken without a jump.</summary>
    public float stepHeight = 0.4f;

    /// <summary>The steepest slope it can stand on, in degrees.</summary>
    public float maxSlope = 50;

    /// <summary>Metres a second at full input.</summary>
    public float speed = 4;

    /// <summary>Gain of speed on the ground, metres a second squared.</summary>
    public float acceleration = 40;

    public float airAcceleration = 12;

    /// <summary>Layers that stand in the way.</summary>
    public int obstacles = Physics.AllLayers;

    /// <summary>
    /// Raised on landing with the height fallen since the highest point, in metres. Comes after the fixed step; the mover may be
    /// moved or destroyed in it.
    /// </summary>
    public event Action<float>? Landed;

    /// <summary>
    /// Where to walk as seen by the object: x to the right, y ahead, length up to 1. Holds until it is set again.
    /// </summary>
    public Vector2 Input
    {
        get => input;
        set
        {
            if (Finite.Accept(new Vector3(value, 0), "The input", this))
                input = value.LengthSquared() > 1 ? Vector2.Normalize(value) : value;
        }
    }

    /// <summary>A speed in the world that comes on top of the input, as a path finder wants it. Holds until it is set again.</summary>
    public Vector3 Guidance
    {
        get => guidance;
        set
        {
            if (Finite.Accept(value, "The guidance", this))
                guidance = value;
        }
    }

    /// <summary>
    /// The speed at which other code moves the object, as for a player on another machine; null when none does. While it is set, the
    /// character neither walks nor falls nor feels the ground, but still blocks others.
    /// </summary>
    public Vector3? LedVelocity
    {
        get;
        set
        {
            if (!Finite.Accept(value ?? Vector3.Zero, "The velocity", this))
                return;
            // Once it walks by itself again, it starts from where it was led, as fast as it was.
            momentum = value ?? field ?? Vector3.Zero;
            field = value;
            isPlacedAnew = true;
        }
    }

    /// <summary>Where the feet are after the last fixed step. Setting it moves there at once, without sliding or landing.</summary>
    public Vector3 Position
    {
        get => isPlacedAnew || walk is null ? Transform.Position : walk.Position;
        set
        {
            if (Finite.Accept(value, "The place", this))
                Transform.Position = value;
        }
    }

    /// <summary>Metres a second. Setting it throws the character.</summary>
    public Vector3 Velocity
    {
        get => LedVelocity ?? walk?.Velocity ?? Vector3.Zero;
        set
        {
            if (walk is not null && Finite.Accept(value, "The velocity", this))
                walk.Throw(value);
        }
    }

    public bool IsGrounded => walk?.IsGrounded ?? false;

    float IWalker.Radius => radius;

    float IWalker.Height => height;

    bool IWalker.IsSolid => true;

    /// <summary>Leaves the ground with this upward speed in the next fixed step; false when there is none to leave.</summary>
    public bool Jump(float upwardSpeed)
    {
        if (walk is null || !walk.CanJump || !Finite.Accept(upwardSpeed, "The jump", this))
            return false;
        walk.Jump(upwardSpeed);
        return true;
    }

    protected internal override void OnEnable()
    {
        physics = World.Module<PhysicsModule>();
        walk = new CharacterWalk(this, physics);
        body = new MoverBody(this, physics);
        isPlacedAnew = true;
        physics.Add(this);
        Transform.Moved += OnMoved;
    }

    protected internal override void OnDisable()
    {
        Transform.Moved -= OnMoved;
        physics?.Remove(this);
        body?.Release();
        (physics, walk, body, landing) = (null, null, null, null);
        // Whoever gets this body next begins at rest.
        LedVelocity = null;
        momentum = Vector3.Zero;
    }

    internal void Step(float seconds)
    {
        if (LedVelocity is { } led)
        {
            if (Finite.Is(Transform.Position))
                body!.Lead(Transform.Position, led);
            return;
        }
        if (isPlacedAnew)
            TakePlace();
        if (!Finite.Accept(radius + height + stepHeight + maxSlope + acceleration + airAcceleration, "A measure", this))
            return;
        (previous, previousLift) = (walk!.Position, lift);
        var (sin, cos) = MathF.SinCos(Yaw);
        var wanted = new Vector3(input.X * cos - input.Y * sin, 0, -input.X * sin - input.Y * cos) * speed + guidance;
        // Ignore a speed or turn that is no number.
        if (!Finite.Is(wanted))
            wanted = Vector3.Zero;
        var before = walk.Position.Y;
        var wasGrounded = walk.IsGrounded;
        if (walk.Step(wanted, seconds) is { } fallen)
            landing = fallen;
        // Steps of stairs are sudden; the eye is carried up and down them evenly.
        if (wasGrounded && walk.IsGrounded)
        {
            var rise = walk.Position.Y - before;
            var even = Math.Clamp(walk.SlopeRise, Math.Min(rise, 0), Math.Max(rise, 0));
            lift = Math.Clamp(lift - (rise - even), -stepHeight, stepHeight);
        }
        lift *= MathF.Exp(-seconds * 14);
        body!.Steer(walk.Position, seconds);
    }

    internal void TellLanding()
    {
        if (landing is not { } fallen)
            return;
        landing = null;
        try
        {
            Landed?.Invoke(fallen);
        }
        catch (Exception error)
        {
            Log.Exception(error, this, nameof(Landed));
        }
    }

    internal void Draw(float fraction)
    {
        if (isPlacedAnew || walk is null)
            return;
        var at = Vector3.Lerp(previous, walk.Position, fraction) + new Vector3(0, float.Lerp(previousLift, lift, fraction), 0);
        if (at == drawn)
            return;
        drawn = at;
        isWriting = true;
        Transform.Position = at;
        isWriting = false;
        drawnLocal = Transform.LocalPosition;
        _ = Transform.Position;
    }

    /// <summary>Radians about the upright axis.</summary>
    private float Yaw
    {
        get
        {
            var forward = Transform.Forward;
            return MathF.Atan2(-forward.X, -forward.Z);
        }
    }

    private void OnMoved()
    {
        // Turning keeps the place; only a new one is taken over.
        if (!isWriting && !isPlacedAnew)
            isPlacedAnew = Transform.LocalPosition != drawnLocal;
    }

    private void TakePlace()
    {
        isPlacedAnew = false;
        var place = Transform.Position;
        if (!Finite.Is(place))
        {
            Log.Warning($"{this} was moved to a place that is no number; it stays where it was.");
            isWriting = true;
            Transform.Position = drawn;
            isWriting = false;
            return;
        }
        walk!.Place(place);
        if (momentum != Vector3.Zero)
            walk.Throw(momentum);
        momentum = Vector3.Zero;
        body!.Place(place);
        (previous, drawn, drawnLocal, previousLift, lift) = (place, place, Transform.LocalPosition, 0, 0);
    }
}
