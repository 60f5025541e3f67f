using System.Numerics;
using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Online.Movement;
using Sixfold.Online.Rooms;

namespace Sixfold.Game.Combat;

/// <summary>
/// Moves a character and runs its abilities on the client that controls it, and tells the others how it moves. A player's input or a bot
/// steers it by setting <see cref="InputVector"/> and starting abilities.
/// </summary>
public sealed class CharacterLocomotion : StateBehavior, ICopiedMovement
{
    /// <summary>Metres a second that a dying runner's body loses per second, so that it doesn't stop on the spot.</summary>
    private const float FallingGrip = 9;

    /// <summary>Metres a second.</summary>
    public float walkSpeed = 3.8f;

    public float sprintFactor = 1.5f;

    /// <summary>On the speed while looking over the sights.</summary>
    public float aimFactor = 0.6f;

    /// <summary>On the speed straight back: nobody runs backwards as fast as ahead.</summary>
    public float backFactor = 0.85f;

    /// <summary>Upwards, in metres a second.</summary>
    public float jumpSpeed = 4.6f;

    private readonly List<string> statesOn = [];
    private AbilitySet? abilities;
    private CharacterMover? mover;
    private PlayerInput? input;
    private CameraController? camera;
    private MovementSigns signs;
    private Vector2 inputVector;
    private byte jumps;
    private float grip;

    public bool Grounded => IsControlledHere ? mover is null or { IsGrounded: true } : signs.IsGrounded;

    public Vector3 Up => Vector3.UnitY;

    /// <summary>Of the feet.</summary>
    public Vector3 Position => Transform.Position;

    public Quaternion Rotation => Transform.Rotation;

    /// <summary>Metres a second.</summary>
    public Vector3 Velocity => mover?.Velocity ?? Vector3.Zero;

    /// <summary>Where the feet come to rest if the character dies now.</summary>
    internal Vector3 StoppingPlace
    {
        get
        {
            var way = Velocity with { Y = 0 };
            var (knees, length) = (Position + new Vector3(0, 0.5f, 0), way.LengthSquared() / (2 * FallingGrip));
            if (length < 0.01f)
                return Position;
            if (Physics.SphereCast(knees, mover!.radius * 0.9f, way, out var wall, length, World.Content.LayerMask("Map", "Props")))
                length = wall.Distance;
            return Position + Vector3.Normalize(way) * length;
        }
    }

    /// <summary>Degrees about the upright axis; more turns to the left.</summary>
    public float Yaw
    {
        get
        {
            var forward = Transform.Forward;
            return float.RadiansToDegrees(MathF.Atan2(-forward.X, -forward.Z));
        }
        set => Transform.Rotation = Quaternion.CreateFromAxisAngle(Vector3.UnitY, float.DegreesToRadians(value));
    }

    /// <summary>
    /// Where to walk as seen by the character: x to the right, y ahead, at most 1 long. Holds until it is set again.
    /// </summary>
    public Vector2 InputVector
    {
        get => inputVector;
        set => inputVector = value.LengthSquared() > 1 ? Vector2.Normalize(value) : value;
    }

    /// <summary>
    /// The way that the next fixed step is to take, in metres in the world. Active abilities may change it in
    /// <see cref="Ability.ApplyPosition"/>.
    /// </summary>
    public Vector3 MoveDirection { get; set; }

    /// <summary>Everything on the character that a shot can meet.</summary>
    public List<Collider> Colliders => Owner.GetAllInChildren<Collider>(evenInactive: true);

    /// <summary>The player at this client looks out of its eyes.</summary>
    public bool FirstPersonPerspective => Camera is not null;

    /// <summary>The camera that shows the character's own view; null for all but one.</summary>
    public CameraController? Camera => camera.Exists() ? camera : null;

    /// <summary>Null until the character looks anywhere.</summary>
    public ILookSource? LookSource { get; private set; }

    /// <summary>The view turns without the body, as on a walk along given places.</summary>
    public bool ForceIndependentLook { get; set; }

    /// <summary>Metres fallen at the last landing.</summary>
    public float FallHeight { get; private set; }

    /// <summary>On clients that don't control the character: whether its body is seen lying. See <see cref="FallenBody"/>.</summary>
    public bool IsDead { get; private set; }

    /// <summary>Also known on the clients that don't control the character.</summary>
    public bool IsSprinting => IsControlledHere ? IsActive<SpeedChange>() : signs.IsSprinting;

    /// <inheritdoc cref="IsSprinting"/>
    public bool IsAiming => IsControlledHere ? IsActive<Aim>() : signs.IsAiming;

    /// <summary>Another number after each leap, on every client.</summary>
    public int Jumps => IsControlledHere ? jumps : signs.Jumps;

    public IReadOnlyList<Ability> Abilities => abilities?.All ?? [];

    /// <summary>Null before the character came to life for the first time.</summary>
    public T? GetAbility<T>() where T : Ability => abilities?.Find<T>();

    /// <param name="typeName">The class, such as "Jump".</param>
    /// <returns>Null when there is no such ability.</returns>
    public Ability? GetAbility(string typeName)
    {
        foreach (var ability in Abilities)
            if (ability.GetType().Name == typeName)
                return ability;
        return null;
    }

    public bool IsActive<T>() where T : Ability => abilities?.Find<T>() is { IsActive: true };

    /// <summary>
    /// True when the ability has started. One that is active already doesn't start again, and a dead character's doesn't start at all.
    /// </summary>
    public bool TryStartAbility(Ability ability) => abilities is not null && !IsDead && IsObjectActive && abilities.TryStart(ability);

    /// <summary>True when the ability was active and has stopped.</summary>
    /// <param name="ability">One of this character's.</param>
    /// <param name="force">Also when the ability would rather go on.</param>
    public bool TryStopAbility(Ability ability, bool force = false) => abilities is not null && abilities.TryStop(ability, force);

    /// <summary>Puts the character somewhere else at once.</summary>
    public void Teleport(Vector3 position, Quaternion rotation, bool snapAnimator = true)
    {
        Transform.SetPlace(position, rotation);
        NamedEvents.Execute(Owner, CharacterEvents.ImmediateTransformChange, snapAnimator);
    }

    /// <summary>Switches the character as a whole on or off.</summary>
    public void Activate(bool isActive)
    {
        Owner.SetActive(isActive);
        NamedEvents.Execute(Owner, CharacterEvents.Activate, isActive);
    }

    /// <summary>Switches a named state at the character, its hands and the camera that looks out of its eyes.</summary>
    public void SwitchState(string name, bool isOn)
    {
        if (name.Length == 0 || statesOn.Contains(name) == isOn)
            return;
        if (isOn)
            statesOn.Add(name);
        else
            statesOn.Remove(name);
        SetState(Owner, name, isOn);
        if (Camera is { } view)
            view.SwitchState(name, isOn);
    }

    /// <summary>Jumps if there is ground under the feet.</summary>
    internal bool Leap()
    {
        if (mover is null || !mover.Jump(jumpSpeed))
            return false;
        jumps++;
        return true;
    }

    public override void OnMasterSwitched(Player newMaster)
    {
        Log.Error($"OnMasterClientSwitched in {Owner.Name} is active {IsObjectActive}");
        if (IsObjectActive)
            TellControl();
    }

    public override void PoolStart()
    {
        base.PoolStart();
        TellControl();
    }

    public override void PoolDispose()
    {
        abilities?.Reset();
        statesOn.Clear();
        SetDead(false);
        (LookSource, camera, ForceIndependentLook, FallHeight) = (null, null, false, 0);
        (InputVector, signs, jumps) = (Vector2.Zero, default, 0);
        if (mover is not null)
            (mover.Input, mover.Enabled) = (Vector2.Zero, true);
        base.PoolDispose();
    }

    void ICopiedMovement.WriteMovement(ref MovementState state)
    {
        state.Pitch = LookSource?.Pitch ?? 0;
        state.Flags = new MovementSigns(Grounded, IsSprinting, IsAiming, jumps).ToFlags();
    }

    void ICopiedMovement.ReadMovement(in MovementState state)
    {
        signs = MovementSigns.From(state.Flags);
        if (LookSource is LocalLookSource eyes)
            eyes.Pitch = state.Pitch;
    }

    protected override void OnAppInitialized()
    {
        base.OnAppInitialized();
        input = Get<PlayerInput>();
        if (abilities is null)
        {
            abilities = new AbilitySet(this);
            mover = Get<CharacterMover>();
            if (mover is not null)
            {
                mover.Landed += OnLanded;
                grip = mover.acceleration;
            }
        }
        Hear(Owner, CharacterEvents.Death, OnDeath);
        Hear(Owner, CharacterEvents.Fall, OnFall);
        Hear(Owner, CharacterEvents.Rise, OnRise);
        Hear(Owner, CharacterEvents.AttachLookSource, OnAttachLookSource);
        Hear(Owner, CharacterEvents.AttachCamera, OnAttachCamera);
    }

    /// <summary>Runs before the physics, so that a key moves the character in the frame of its press.</summary>
    protected override void OnFixedFrame()
    {
        base.OnFixedFrame();
        if (!IsObjectActive || mover is null || !IsControlledHere)
            return;
        input?.Take();
        mover.speed = Speed;
        var way = new Vector3(inputVector.X, 0, -inputVector.Y) * mover.speed * Time.FixedDelta;
        MoveDirection = Vector3.Transform(way, Rotation);
        abilities?.ApplyPosition();
        way = Vector3.Transform(MoveDirection, Quaternion.Inverse(Rotation)) / (mover.speed * Time.FixedDelta);
        mover.Input = new Vector2(way.X, -way.Z);
    }

    protected override void PoolUpdate()
    {
        if (!IsControlledHere)
            return;
        input?.Take();
        abilities?.Update();
    }

    private float Speed
    {
        get
        {
            var speed = walkSpeed * (IsActive<SpeedChange>() ? sprintFactor : 1) * (IsActive<Aim>() ? aimFactor : 1);
            return inputVector.Y < 0 ? float.Lerp(speed, speed * backFactor, -inputVector.Y) : speed;
        }
    }

    /// <summary>Makes the other clients begin anew from where the character is, when another client takes control.</summary>
    private void TellControl()
    {
        if (!IsControlledHere)
            return;
        NamedEvents.Execute(Owner, CharacterEvents.Moving, false);
        NamedEvents.Execute(Owner, CharacterEvents.ImmediateTransformChange, true);
    }

    private void OnLanded(float height)
    {
        FallHeight = height;
        if (IsObjectActive)
            NamedEvents.Execute(Owner, CharacterEvents.Land, height);
    }

    private void OnDeath(Vector3 position, Vector3 force, SceneObject? attacker)
    {
        abilities?.StopAll();
        InputVector = Vector2.Zero;
    }

    private void OnFall(Vector3 force, SceneObject? attacker) => SetDead(true);

    private void OnRise() => SetDead(false);

    private void SetDead(bool isDead)
    {
        IsDead = isDead;
        mover?.acceleration = isDead ? FallingGrip : grip;
    }

    private void OnAttachLookSource(ILookSource? source) => LookSource = source;

    private void OnAttachCamera(CameraController? by) => camera = by;
}
