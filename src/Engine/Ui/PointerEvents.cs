namespace Sixfold.Engine;

/// <summary>Hands pointers on as events, for content to bind and code to listen to.</summary>
public sealed class PointerEvents : Component, IPointerClick, IPointerDown, IPointerUp, IPointerEnter, IPointerExit, IBeginDrag, IDrag, IEndDrag, IPointerScroll
{
    public GameEvent<PointerEvent> OnClick { get; } = new();

    public GameEvent<PointerEvent> OnDown { get; } = new();

    public GameEvent<PointerEvent> OnUp { get; } = new();

    public GameEvent<PointerEvent> OnEnter { get; } = new();

    public GameEvent<PointerEvent> OnExit { get; } = new();

    public GameEvent<PointerEvent> OnDragStart { get; } = new();

    public GameEvent<PointerEvent> OnDragging { get; } = new();

    public GameEvent<PointerEvent> OnDragEnd { get; } = new();

    public GameEvent<PointerEvent> OnScroll { get; } = new();

    void IPointerClick.OnPointerClick(PointerEvent pointer) => OnClick.Invoke(pointer);

    void IPointerDown.OnPointerDown(PointerEvent pointer) => OnDown.Invoke(pointer);

    void IPointerUp.OnPointerUp(PointerEvent pointer) => OnUp.Invoke(pointer);

    void IPointerEnter.OnPointerEnter(PointerEvent pointer) => OnEnter.Invoke(pointer);

    void IPointerExit.OnPointerExit(PointerEvent pointer) => OnExit.Invoke(pointer);

    void IBeginDrag.OnBeginDrag(PointerEvent pointer) => OnDragStart.Invoke(pointer);

    void IDrag.OnDrag(PointerEvent pointer) => OnDragging.Invoke(pointer);

    void IEndDrag.OnEndDrag(PointerEvent pointer) => OnDragEnd.Invoke(pointer);

    void IPointerScroll.OnPointerScroll(PointerEvent pointer) => OnScroll.Invoke(pointer);
}
