using System.Numerics;
using Sixfold.Engine;
using Sixfold.Online.Movement;

namespace Sixfold.Game.Core;

/// <summary>
/// Shows the object on every client where the one that controls it moves it, a moment late. Needs a
/// <see cref="PhotonView"/> on the same object.
/// </summary>
public sealed class NetworkMovement : Component
{
    /// <summary>Metres per second that nobody runs or falls at: beyond it the object was put somewhere else.</summary>
    private const float JumpSpeed = 60;

    private List<ICopiedMovement> parts = [];
    private PhotonView? view;
    private Vector3 lastPosition;
    private byte jump;
    private bool hasLast;

    protected override void OnCreate()
    {
        view = Get<PhotonView>();
        parts = Owner.GetAllInChildren<ICopiedMovement>(evenInactive: true);
    }

    /// <summary>While it was away it may have been put anywhere, as at a respawn.</summary>
    protected override void OnEnable()
    {
        hasLast = false;
        jump++;
    }

    protected override void OnFrame()
    {
        if (view?.RoomView is not { IsMine: false } copy || !copy.Client.TryGetMovement(copy, out var state))
            return;
        // Should this client take over, it goes on where the other ended.
        (hasLast, jump) = (false, state.Jump);
        Transform.SetPlace(state.Position, Angles.ToRotation(new Vector3(0, state.Yaw, 0)));
        if (!view.IsReady)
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
