using System.Numerics;
using Sixfold.Engine;
using Sixfold.Game.Combat;
using Sixfold.Game.Core;

namespace Sixfold.Game.Lobby;

/// <summary>Turns something by dragging across an area of the screen. It runs on for a moment.</summary>
public sealed class ScreenDragRotate : DIBehaviour, IPointerDown, IDrag
{
    private const float FramesPerSecond = 60;

    /// <summary>The player's character when none is named.</summary>
    public Transform? target;

    /// <summary>Whole turns for a drag across the area's width.</summary>
    public float rotateSpeedX = 0.5f;

    /// <summary>What is left of the speed after a sixtieth of a second.</summary>
    public float inertia = 0.925f;

    private float degreesPerSecond;
    private float dragged;

    void IPointerDown.OnPointerDown(PointerEvent pointer) => degreesPerSecond = 0;

    void IDrag.OnDrag(PointerEvent pointer) => dragged += pointer.Delta.X / MathF.Max(1, ((RectTransform)Transform).Size.X) * 360 * rotateSpeedX;

    protected override void OnFrame()
    {
        var seconds = Time.Delta;
        if (seconds <= 0 || (target ?? LobbyCharacterModelView.Instance?.Transform) is not { } turned || !turned.Exists())
            return;
        if (dragged != 0)
            degreesPerSecond = dragged / seconds;
        else
            degreesPerSecond *= MathF.Pow(inertia, seconds * FramesPerSecond);
        dragged = 0;
        if (MathF.Abs(degreesPerSecond) > 0.5f)
            turned.Rotate(Vector3.UnitY, degreesPerSecond * seconds);
    }
}
