using System.Numerics;

namespace Sixfold.Engine;

/// <summary>
/// What components implement to hear of pointers. The event goes to the topmost thing below the pointer and from there up to
/// the first object that has a component for it; all such components of that object hear it.
/// </summary>
public interface IPointerHandler;

/// <summary>Press and release on the same thing.</summary>
public interface IPointerClick : IPointerHandler
{
    void OnPointerClick(PointerEvent pointer);
}

public interface IPointerDown : IPointerHandler
{
    void OnPointerDown(PointerEvent pointer);
}

/// <summary>Goes to what took the press, wherever the release is.</summary>
public interface IPointerUp : IPointerHandler
{
    void OnPointerUp(PointerEvent pointer);
}

/// <summary>The pointer came over this or something below it.</summary>
public interface IPointerEnter : IPointerHandler
{
    void OnPointerEnter(PointerEvent pointer);
}

public interface IPointerExit : IPointerHandler
{
    void OnPointerExit(PointerEvent pointer);
}

/// <summary>The press on something that may be dragged, before it is known whether it will.</summary>
public interface IPotentialDrag : IPointerHandler
{
    void OnPotentialDrag(PointerEvent pointer);
}

/// <summary>The pointer went farther than the drag threshold.</summary>
public interface IBeginDrag : IPointerHandler
{
    void OnBeginDrag(PointerEvent pointer);
}

/// <summary>Each frame the pointer moves while dragging. Only what implements this can be dragged.</summary>
public interface IDrag : IPointerHandler
{
    void OnDrag(PointerEvent pointer);
}

public interface IEndDrag : IPointerHandler
{
    void OnEndDrag(PointerEvent pointer);
}

/// <summary>The wheel turned above this.</summary>
public interface IPointerScroll : IPointerHandler
{
    void OnPointerScroll(PointerEvent pointer);
}

/// <summary>Became the control that keys go to.</summary>
public interface IFocus : IPointerHandler
{
    void OnFocus();

    void OnUnfocus();
}

/// <summary>Decides whether pointers meet the object; all filters on it and above must agree.</summary>
public interface IPointerFilter
{
    /// <param name="screenPoint">Reference pixels from the lower left.</param>
    /// <param name="camera">The camera that sees the canvas; null for one over the screen.</param>
    bool IsRaycastLocationValid(Vector2 screenPoint, Camera? camera);
}
