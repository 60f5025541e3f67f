using System.Numerics;
using Sixfold.Engine;

namespace Sixfold.Game.Combat;

/// <summary>An element that the player moves in the dialog of the layout.</summary>
public sealed class VirtualControlElement : VirtualControlElementBase, IPointerDown, IBeginDrag, IDrag
{
    private Vector2 _last_mouse_position;
    private VirtualControlsSetupDialog? dialog;

    private VirtualControlsSetupDialog? Dialog => dialog ??= Owner.GetInParents<VirtualControlsSetupDialog>();

    public void OnPointerDown(PointerEvent pointer) => Dialog?.ShowControlSettings(this);

    public void OnBeginDrag(PointerEvent pointer) => _last_mouse_position = pointer.PressPosition;

    public void OnDrag(PointerEvent pointer)
    {
        Transform.Position += new Vector3(pointer.Position - _last_mouse_position, 0);
        _last_mouse_position = pointer.Position;
        Dialog?.ChangeSlidersPosition(this);
    }
}
