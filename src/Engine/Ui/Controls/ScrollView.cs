using System.Numerics;

namespace Sixfold.Engine;

/// <summary>A window on content that is larger. It is dragged, thrown, turned by the wheel or moved by code.</summary>
public sealed class ScrollView : Component, IPotentialDrag, IBeginDrag, IDrag, IEndDrag, IPointerScroll
{
    /// <summary>The way of one notch. What goes sideways shows a few large things: there it is a part of what is in sight.</summary>
    private const float WheelStep = 120, SidewaysPart = 1 / 3f;

    /// <summary>What is brought into sight keeps so far from the edge: the next thing looks out behind it.</summary>
    private const float EdgeRoom = 48;

    [Authored] private RectTransform? content;
    [Authored] private RectTransform? viewport;
    [Authored] private bool horizontal;
    [Authored] private bool vertical = true;
    [Authored] private bool isElastic = true;
    [Authored] private bool hasInertia = true;

    private Vector2 velocity;
    private Vector2 grabbedContent;
    private Vector2 grabbedPoint;
    private Vector2 lastPosition;
    private Vector2 wheelTarget;
    private bool isWheeling;
    private int finger;

    /// <summary>Raised whenever the content moved, with the place from 0 to 1, left and bottom being 0.</summary>
    public GameEvent<Vector2> OnChange { get; } = new();

    /// <summary>A finger went down on it and may begin to drag.</summary>
    public GameEvent OnTouch { get; } = new();

    public GameEvent OnDragStart { get; } = new();

    public GameEvent OnDragEnd { get; } = new();

    public RectTransform Content { get => content ?? throw new InvalidOperationException($"{this} has no content."); set => content = value; }

    /// <summary>What shows the content; the object's own rectangle when none is named.</summary>
    public RectTransform Viewport { get => viewport ?? (RectTransform)Transform; set => viewport = value; }

    public bool Horizontal { get => horizontal; set => horizontal = value; }

    public bool Vertical { get => vertical; set => vertical = value; }

    /// <summary>Units per second the content moves by itself; 0 when it stands still.</summary>
    public Vector2 Velocity { get => velocity; set => velocity = float.IsFinite(value.X + value.Y) ? value : Vector2.Zero; }

    public bool IsDragging { get; private set; }

    /// <summary>Turns to the control that Tab reaches. Pages that are chosen otherwise don't.</summary>
    public bool ShowsFocus { get; set; } = true;

    /// <summary>Where the view is, 0 to 1: left and bottom are 0. 0 when all of it is seen.</summary>
    public Vector2 NormalizedPosition
    {
        get
        {
            var (low, high) = Limits();
            return new Vector2(Part(0), Part(1));

            float Part(int axis) => high[axis] - low[axis] > 0.01f ? Math.Clamp((high[axis] - LowEdge[axis]) / (high[axis] - low[axis]), 0, 1) : 0;
        }
        set
        {
            if (float.IsNaN(value.X + value.Y))
                return;
            // What was just added counts.
            Canvas.LayOutNow();
            var (low, high) = Limits();
            velocity = Vector2.Zero;
            isWheeling = false;
            MoveEdge(high - (high - low) * Vector2.Clamp(value, Vector2.Zero, Vector2.One));
        }
    }

    private Vector2 LowEdge => EdgeOf(Content);

    /// <summary>Glides as far as it takes to see a thing of the content.</summary>
    public void Reveal(RectTransform thing)
    {
        var (low, high) = (ToView(thing, thing.Min), ToView(thing, thing.Max));
        var way = Vector2.Zero;
        for (var axis = 0; axis < 2; axis++)
            if (axis == 0 ? horizontal : vertical)
                way[axis] = Math.Max(0, Viewport.Min[axis] + EdgeRoom - low[axis]) - Math.Max(0, high[axis] - Viewport.Max[axis] + EdgeRoom);
        if (way != Vector2.Zero)
            GlideTo(LowEdge + way);
    }

    /// <summary>Ends its glide at once. False when it stands still.</summary>
    internal bool Arrive()
    {
        if (!isWheeling)
            return false;
        isWheeling = false;
        MoveEdge(wheelTarget);
        return true;
    }

    public void ScrollToTop() => NormalizedPosition = NormalizedPosition with { Y = 1 };

    public void ScrollToBottom() => NormalizedPosition = NormalizedPosition with { Y = 0 };

    void IPotentialDrag.OnPotentialDrag(PointerEvent pointer)
    {
        velocity = Vector2.Zero;
        isWheeling = false;
        OnTouch.Invoke();
    }

    void IBeginDrag.OnBeginDrag(PointerEvent pointer)
    {
        if (IsDragging)
            return;
        var way = Vector2.Abs(pointer.Position - pointer.PressPosition);
        if (way.X > way.Y ? !horizontal : !vertical)
        {
            // A list inside pages: this way goes to the pages.
            pointer.PassesDragOn = Owner.Transform.Parent?.Owner.GetInParents<ScrollView>() is not null;
            if (pointer.PassesDragOn)
                return;
        }
        if (pointer.Button != MouseButton.Left || Viewport.ScreenToLocal(pointer.Position) is not { } at)
            return;
        IsDragging = true;
        finger = pointer.PointerId;
        grabbedPoint = at;
        grabbedContent = LowEdge;
        OnDragStart.Invoke();
    }

    void IDrag.OnDrag(PointerEvent pointer)
    {
        if (!IsDragging || pointer.PointerId != finger || Viewport.ScreenToLocal(pointer.Position) is not { } at)
            return;
        var wanted = grabbedContent + at - grabbedPoint;
        var (low, high) = Limits();
        for (var axis = 0; axis < 2; axis++)
        {
            var over = wanted[axis] - Math.Clamp(wanted[axis], Math.Min(low[axis], high[axis]), high[axis]);
            // Beyond the end it follows ever less, as if held by a rubber band.
            var length = Viewport.Size[axis];
            var give = isElastic && length > 0 ? (1 - 1 / (MathF.Abs(over) * 0.55f / length + 1)) * length * MathF.Sign(over) : 0;
            wanted[axis] += give - over;
        }
        MoveEdge(wanted);
    }

    void IEndDrag.OnEndDrag(PointerEvent pointer)
    {
        if (pointer.PointerId == finger)
            EndDrag();
    }

    void IPointerScroll.OnPointerScroll(PointerEvent pointer)
    {
        var way = vertical ? new Vector2(-pointer.Scroll.X, -pointer.Scroll.Y) : new Vector2(pointer.Scroll.Y + pointer.Scroll.X, 0);
        var step = vertical ? WheelStep : Math.Max(WheelStep, Viewport.Size.X * SidewaysPart);
        GlideTo((isWheeling ? wheelTarget : LowEdge) + way * step);
    }

    protected internal override void OnDisable()
    {
        EndDrag();
        velocity = Vector2.Zero;
        isWheeling = false;
    }

    protected internal override void OnLateFrame()
    {
        if (content is null)
            return;
        var seconds = World.Clock.UnscaledDelta;
        var at = LowEdge;
        if (seconds <= 0)
            return;
        if (IsDragging)
        {
            var speed = (at - lastPosition) / seconds;
            velocity = Vector2.Lerp(velocity, speed, Math.Min(1, seconds * 10));
        }
        else if (isWheeling)
        {
            var next = Vector2.Lerp(at, wheelTarget, 1 - MathF.Exp(-18 * seconds));
            if (Vector2.DistanceSquared(next, wheelTarget) < 0.25f)
            {
                next = wheelTarget;
                isWheeling = false;
            }
            MoveEdge(next);
        }
        else
        {
            Glide(at, seconds);
        }
        at = LowEdge;
        if (Vector2.DistanceSquared(at, lastPosition) > 0.0001f)
        {
            lastPosition = at;
            OnChange.Invoke(NormalizedPosition);
        }
    }

    private void EndDrag()
    {
        if (!IsDragging)
            return;
        IsDragging = false;
        if (!hasInertia)
            velocity = Vector2.Zero;
        OnDragEnd.Invoke();
    }

    private void GlideTo(Vector2 edge)
    {
        var (low, high) = Limits();
        wheelTarget = Vector2.Clamp(edge, Vector2.Min(low, high), high);
        isWheeling = true;
        velocity = Vector2.Zero;
    }

    /// <summary>Goes on by its own speed and comes back from beyond the ends.</summary>
    private void Glide(Vector2 at, float seconds)
    {
        var (low, high) = Limits();
        var next = at;
        for (var axis = 0; axis < 2; axis++)
        {
            if (axis == 0 ? !horizontal : !vertical)
                continue;
            var end = Math.Clamp(at[axis], Math.Min(low[axis], high[axis]), high[axis]);
            if (MathF.Abs(end - at[axis]) > 0.1f)
            {
                velocity[axis] = 0;
                var back = end + (at[axis] - end) * MathF.Exp(-14 * seconds);
                next[axis] = MathF.Abs(back - end) < 0.5f ? end : back;
                continue;
            }
            velocity[axis] *= MathF.Pow(0.135f, seconds);
            if (MathF.Abs(velocity[axis]) < 4)
                velocity[axis] = 0;
            next[axis] += velocity[axis] * seconds;
        }
        if (next != at)
            MoveEdge(next);
    }

    /// <summary>Between which places the content's edge may lie: all moved up or right, and at the start.</summary>
    private (Vector2 Low, Vector2 High) Limits()
    {
        var view = Viewport;
        var size = SizeInView(Content);
        var low = view.Max - size;
        var high = view.Min;
        // Content smaller than the view stays at the left and the top.
        if (size.X <= view.Size.X)
            low.X = high.X = view.Min.X;
        if (size.Y <= view.Size.Y)
            low.Y = high.Y = view.Max.Y - size.Y;
        return (low, high);
    }

    private void MoveEdge(Vector2 to)
    {
        var way = to - LowEdge;
        if (!horizontal)
            way.X = 0;
        if (!vertical)
            way.Y = 0;
        if (way != Vector2.Zero && float.IsFinite(way.X + way.Y))
            Content.AnchoredPosition += way;
    }

    private Vector2 EdgeOf(RectTransform thing) => ToView(thing, thing.Min);

    private static Vector2 SizeInView(RectTransform thing) => thing.Size * new Vector2(thing.LocalScale.X, thing.LocalScale.Y);

    private Vector2 ToView(RectTransform thing, Vector2 point)
    {
        var at = new Vector3(point, 0);
        for (Transform? up = thing; up is not null && up != Viewport; up = up.Parent)
            at = Vector3.Transform(at * up.LocalScale, up.LocalRotation) + up.LocalPosition;
        return new Vector2(at.X, at.Y);
    }
}
