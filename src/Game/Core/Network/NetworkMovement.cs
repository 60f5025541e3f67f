using System.Numerics;
using Sixfold.Engine;
using Sixfold.Online.Movement;

namespace Sixfold.Game.Core;

/// <summary>
/// Shows the object on every client where the one that controls it moves it, a moment late. Needs a
/// <see cref="PhotonView"/> on the same object. There, a <see cref="CharacterMover"/> or <see cref="RigidBody"/> beside it only
/// follows, and acts by itself again once this client controls the object.
/// </summary>
public sealed class NetworkMovement : Component
{
    /// <summary>Metres a second that no character reaches by running or falling: beyond it the object was put somewhere else.</summary>
    private const float JumpSpeed = 60;

    private List<ICopiedMovement> parts = [];
    private PhotonView? view;
    private CharacterMover? mover;
    private RigidBody? body;
    private Vector3 lastPosition;
    private byte jump;
    private bool hasLast;
    private byte? jumpSeen;

    /// <summary>How often the controlling client has put the object somewhere else, as far as seen here.</summary>
    public int Jumps { get; private set; }

    /// <summary>
    /// The object moves on its own here, whatever the controlling client tells. When this ends, it is at once where that client has it.
    /// </summary>
    public bool IsDetached
    {
        get;
        set
        {
            if (field == value)
                return;
            field = value;
            if (!value)
                Follow();
        }
    }

    protected override void OnCreate()
    {
        view = Get<PhotonView>();
        mover = Get<CharacterMover>();
        body = Get<RigidBody>() is { IsKinematic: false } loose ? loose : null;
        parts = Owner.GetAllInChildren<ICopiedMovement>(evenInactive: true);
    }

    /// <summary>While the object was switched off it may have been put anywhere, as at a respawn.</summary>
    protected override void OnEnable()
    {
        hasLast = false;
        jump++;
    }

    protected override void OnFrame() => Follow();

    private void Follow()
    {
        var copy = view?.RoomView is { IsMine: false } others ? others : null;
        var state = default(MovementState);
        var hasNews = copy is not null && copy.Client.TryGetMovement(copy, out state);
        var isLed = copy is not null && !IsDetached;
        if (mover is not null && (isLed || mover.LedVelocity is not null))
            mover.LedVelocity = isLed ? state.Velocity : null;
        if (body is not null && body.IsKinematic != copy is not null)
            body.IsKinematic = copy is not null;
        if (!hasNews)
            return;
        // If this client takes over control, it continues the other one's count of jumps.
        (hasLast, jump) = (false, state.Jump);
        if (jumpSeen is { } seen && seen != state.Jump)
            Jumps++;
        jumpSeen = state.Jump;
        if (IsDetached)
            return;
        Transform.SetPlace(state.Position, Angles.ToRotation(new Vector3(0, state.Yaw, 0)));
        if (view is not { IsReady: true })
            return;
        foreach (var part in parts)
            part.ReadMovement(state);
    }

    /// <summary>Late, because by then everything that moves the object has done so.</summary>
    protected override void OnLateFrame()
    {
        if (view?.RoomView is not { IsMine: true } own || !view.IsReady)
            return;
        var position = Transform.Position;
        var delta = World.Clock.Delta;
        var velocity = hasLast && delta > 0 ? (position - lastPosition) / delta : Vector3.Zero;
        if (velocity.Length() > JumpSpeed)
        {
            jump++;
            velocity = Vector3.Zero;
        }
        (lastPosition, hasLast) = (position, true);

        var forward = Transform.Forward;
        var state = new MovementState
        {
            Position = position,
            Velocity = velocity,
            Yaw = float.RadiansToDegrees(MathF.Atan2(-forward.X, -forward.Z)),
            Jump = jump,
        };
        foreach (var part in parts)
            part.WriteMovement(ref state);
        own.Client.SendMovement(own, state);
    }
}
