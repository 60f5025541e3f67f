using System.Numerics;
using Sixfold.Engine;

namespace Sixfold.Game.Combat;

/// <summary>A ground on which a finger's way turns the view. The mouse has its own, exact way: see <see cref="VirtualControlsManager.MouseLook"/>.</summary>
public class FixedTouchField : VirtualAxis
{
    /// <summary>Units of the axis for a pixel.</summary>
    public const float Scale = 0.016f;

    private const float Limit = 10;

    private Vector2 pointerOld;
    private int pointerId;
    private Vector2 scaledTouchDist;

    /// <summary>On the way of the finger.</summary>
    public override float GetAxis(string name)
    {
        if (!IsPressed || scaledTouchDist == Vector2.Zero)
            return 0;
        var way = name == m_HorizontalInputName ? scaledTouchDist.X : scaledTouchDist.Y;
        return Math.Clamp(way, -Limit, Limit);
    }

    public override void OnPointerDown(PointerEvent pointer)
    {
        if (!IsPressed)
            (pointerId, pointerOld, scaledTouchDist) = (pointer.PointerId, pointer.Position, Vector2.Zero);
        base.OnPointerDown(pointer);
    }

    /// <summary>Late, so that the character reads the whole way of a frame in the next.</summary>
    protected override void OnLateFrame()
    {
        if (!IsPressed)
        {
            scaledTouchDist = Vector2.Zero;
            return;
        }
        var position = PositionOf(pointerId);
        scaledTouchDist = (position - pointerOld) * Scale;
        pointerOld = position;
    }

    private static Vector2 PositionOf(int pointer)
    {
        var fingers = Input.Fingers;
        for (var i = 0; i < fingers.Count; i++)
            if (fingers[i].Id == pointer)
                return fingers[i].Position;
        return Input.PointerPosition;
    }
}
