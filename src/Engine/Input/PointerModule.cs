using System.Numerics;

namespace Sixfold.Engine;

/// <summary>Brings pointers to the interface: finds what lies below them and tells it of presses, clicks, drags and the wheel.</summary>
public sealed class PointerModule : WorldModule
{
    private readonly Dictionary<int, PointerTrack> tracks = [];
    private readonly List<int> gone = [];
    private SceneObject? writer;
    private FocusTrail? trail;

    /// <summary>The last key that was meant for the interface: repeats of any other belong to what it was pressed for.</summary>
    private Key repeating;

    /// <summary>Tab came while a list was still turning to what had the keys, and waits for the frame in which the next thing is there.</summary>
    private bool isTabWaiting, isWaitingBack;

    private double clickedAt = double.NegativeInfinity;

    /// <summary>Anything of the interface that is not switched off was clicked; comes after its own handlers. For sounds and the like.</summary>
    public event Action<SceneObject>? Clicked;

    public override int Order => -90;

    /// <summary>Window pixels a pointer may stray before a press becomes a drag.</summary>
    public float DragThreshold { get; set; } = 8;

    /// <summary>
    /// Seconds after a click in which another one at the same place belongs to it, as the second half of a double click: what has come to lie
    /// there since doesn't hear it. 0 takes each click by itself, for played input that is faster than any hand.
    /// </summary>
    public double DoubleClickSeconds { get; set; }

    /// <summary>What comes now answers a click, if only after a moment. False when it comes by itself.</summary>
    public bool HasJustClicked => World.Clock.RealNow - clickedAt <= DoubleClickSeconds;

    /// <summary>A button is down, or a finger on the screen.</summary>
    public bool IsPressing
    {
        get
        {
            foreach (var track in tracks.Values)
                if (track.IsDown)
                    return true;
            return false;
        }
    }

    /// <summary>The control that keys go to; null when there is none.</summary>
    public SceneObject? Focused { get; private set; }

    /// <summary>True when the focus was moved by keys, so that it has to be seen.</summary>
    public bool IsFocusByKeys { get; private set; }

    /// <summary>
    /// True while a text field or an open list has the keys, which then are no commands. Holds to the end of the frame in which the writing
    /// ended, so that the Enter that sends a line doesn't open the next one.
    /// </summary>
    public bool IsTyping => writer is not null || Focused?.Get<TextInput>() is not null || OpenList is { IsOpen: true };

    /// <summary>Keys are commands of a game that is played: they move no focus and press no control.</summary>
    public bool AreKeysCommands { get; set; }

    internal DropDown? OpenList { get; set; }

    /// <summary>The focused control answers to keys: one that was only clicked doesn't, unless it has opened a list.</summary>
    private bool HasKeys => IsFocusByKeys || (OpenList is { IsOpen: true } list && list.Owner == Focused);

    private FocusTrail Trail => trail ??= new FocusTrail(World.Module<CanvasModule>());

    /// <summary>Whether a press of the mouse there would be the second half of a double click.</summary>
    internal bool IsSecondHalf(Vector2 point) => IsSecondHalf(Track(Finger.MouseId, MouseButton.Left), point);

    /// <summary>The mouse's event, also while no button is down.</summary>
    public PointerEvent Mouse => Track(Finger.MouseId, MouseButton.Left).Event;

    /// <summary>The topmost thing of the interface at a screen point; null when there is none.</summary>
    public SceneObject? Pick(Vector2 screenPoint) => World.Module<CanvasModule>().Pick(screenPoint);

    public bool IsOverUi(Vector2 screenPoint) => Pick(screenPoint) is not null;

    /// <summary>Gives the keys to a control, or to none.</summary>
    public void Focus(SceneObject? thing) => Focus(thing, isByTab: false);

    private void Focus(SceneObject? thing, bool isByTab)
    {
        if (thing == Focused)
            return;
        var before = Focused;
        // Also of a field that is gone, or the next one would get it.
        var composed = World.Module<InputModule>().TakeComposed();
        if (before.Exists())
            before.Get<TextInput>()?.Complete(composed);
        // A view may also take the keys for itself, before it is drawn over what had them.
        if (IsFocusByKeys && before.Exists() && before.Get<Selectable>() is { } control
            && ((thing is not null && !isByTab) || World.Module<CanvasModule>().IsCovered(control)))
            Trail.Add(control);
        Focused = thing;
        if (before.Exists())
            Tell<IFocus>(before, null!, static (c, _) => c.OnUnfocus());
        if (thing.Exists() && Focused == thing)
            Tell<IFocus>(thing, null!, static (c, _) => c.OnFocus());
    }

    /// <summary>Clicks as a person would, but at once and whatever lies above. False when nothing there takes clicks.</summary>
    public bool Click(SceneObject thing)
    {
        if (HandlerOf<IPointerClick>(thing) is not { } handler)
            return false;
        var pointer = new PointerEvent { PointerId = Finger.MouseId, Over = thing, Pressed = handler };
        Click(handler, pointer);
        return true;
    }

    private void Click(SceneObject handler, PointerEvent pointer)
    {
        clickedAt = World.Clock.RealNow;
        // Asked first: the click may switch it off.
        var isAlive = handler.Get<Selectable>() is not { IsInteractable: false };
        Tell<IPointerClick>(handler, pointer, static (c, p) => c.OnPointerClick(p));
        if (isAlive)
            Clicked?.Invoke(handler);
    }

    protected internal override void OnReceive()
    {
        var input = World.Module<InputModule>();
        if (Focused is { } focused && (focused.IsDestroyed || !focused.IsActiveInHierarchy))
            Focus(null);
        trail?.ForgetDestroyed();

        writer = Focused?.Get<TextInput>()?.Owner;
        if (writer is not null)
            Write(input, writer.Get<TextInput>()!);
        var isFree = !input.IsPointerCaptured;
        if (isFree && !AreKeysCommands)
            TakeKeys(input);
        else if (input.Strokes.Count > 0)
            repeating = Key.None;
        for (var button = MouseButton.Left; button <= MouseButton.Middle; button++)
        {
            var track = Track(Finger.MouseId - (int)button, button);
            // A button that was held for something else when the pointer came free, such as a shot, presses nothing here.
            var isDown = input.IsMouseFree && input.IsHeld(button) && (track.IsDown || input.IsPressed(button));
            track.Event.IsClickCancelled |= !input.IsMouseFree;
            if (button != MouseButton.Left && !isDown && !track.IsDown)
                continue;
            Advance(track, input.MousePosition, isDown, hovers: isFree && input.HasMouse && button == MouseButton.Left);
        }
        if (isFree && input.Wheel != Vector2.Zero)
            Scroll(Mouse, input.Wheel);

        gone.Clear();
        // By index: a list behind its interface allocates when it is gone through.
        for (var i = 0; i < input.Fingers.Count; i++)
            if (input.Fingers[i] is { Id: not Finger.MouseId } finger)
                Advance(Track(finger.Id, MouseButton.Left), finger.Position, isDown: true, hovers: true);
        foreach (var (id, track) in tracks)
            if (id >= 0 && !IsListed(input, id))
                gone.Add(id);
        foreach (var id in gone)
        {
            Advance(tracks[id], tracks[id].Event.Position, isDown: false, hovers: false);
            tracks.Remove(id);
        }
    }

    /// <summary>What is written is no command. It belongs to the field also where a press or Tab leads on in the same frame.</summary>
    private static void Write(InputModule input, TextInput field)
    {
        foreach (var key in input.Strokes)
            if (field.Uses(key))
                input.TakePress(key);
        field.TakeKeys(input);
    }

    /// <summary>Tab goes from control to control, Escape closes an open list, and the others move or press the focused control.</summary>
    private void TakeKeys(InputModule input)
    {
        if (isTabWaiting)
        {
            isTabWaiting = false;
            MoveFocus(isWaitingBack);
        }
        foreach (var key in input.Strokes)
        {
            if (!input.WentDown(key) && key != repeating)
                continue;
            repeating = key;
            if (key == Key.Tab)
            {
                var isBack = input.IsHeld(Key.LeftShift) || input.IsHeld(Key.RightShift);
                if (Focused?.GetInParents<ScrollView>()?.Arrive() == true)
                    (isTabWaiting, isWaitingBack) = (true, isBack);
                else
                    MoveFocus(isBack);
            }
            else if (key == Key.Escape && OpenList is { IsOpen: true } list)
            {
                input.TakePress(key);
                list.Close();
            }
            else if (HasKeys && Focused?.Get<Selectable>() is { IsInteractable: true } control and not TextInput && World.Module<CanvasModule>().IsReachable(control))
            {
                Strike(control, key, input);
            }
        }
    }

    private void MoveFocus(bool isBack)
    {
        // Nothing shows that the control has the keys again, so it comes first itself.
        var left = Focused is null ? Trail.TakeLast() : null;
        if ((left is { IsInteractable: true } ? left : World.Module<CanvasModule>().NextControl(left?.Owner ?? Focused, isBack)) is not { } next)
            return;
        IsFocusByKeys = true;
        Focus(next.Owner, isByTab: true);
        if (next.Owner.GetInParents<ScrollView>() is { ShowsFocus: true } list)
            list.Reveal((RectTransform)next.Transform);
    }

    private void Strike(Selectable control, Key key, InputModule input)
    {
        var isPress = key is Key.Enter or Key.KeypadEnter or Key.Space;
        // A key that is held goes on moving a control, but presses it once.
        if (isPress && !input.TakePress(key))
            return;
        if (!control.OnKey(key) && isPress)
            Click(control.Owner);
    }

    private static bool IsListed(InputModule input, int id)
    {
        foreach (var finger in input.Fingers)
            if (finger.Id == id)
                return true;
        return false;
    }

    private PointerTrack Track(int id, MouseButton button)
    {
        if (!tracks.TryGetValue(id, out var track))
            tracks.Add(id, track = new PointerTrack { Event = { PointerId = id, Button = button } });
        return track;
    }

    private void Advance(PointerTrack track, Vector2 position, bool isDown, bool hovers)
    {
        var pointer = track.Event;
        pointer.Delta = track.IsKnown ? position - pointer.Position : Vector2.Zero;
        pointer.Position = position;
        track.IsKnown = true;
        track.ClickedAt = Math.Min(track.ClickedAt, World.Clock.RealNow);
        if (World.Clock.RealNow - track.ClickedAt >= DoubleClickSeconds)
            track.Clicked = null;
        var over = hovers || isDown || track.IsDown ? Pick(position) : null;
        pointer.Over = over;
        Hover(track, hovers ? over : null);

        if (isDown && !track.IsDown)
            Press(track);
        else if (isDown)
            Drag(track);
        else if (track.IsDown)
            Release(track, over);
    }

    private void Press(PointerTrack track)
    {
        var pointer = track.Event;
        track.IsDown = true;
        pointer.PressPosition = pointer.Position;
        (pointer.IsDragging, pointer.IsClickCancelled, pointer.NeedsThreshold) = (false, false, true);
        var over = pointer.Over;
        track.ClickTarget = HandlerOf<IPointerClick>(over);
        if (IsSecondHalf(track, pointer.Position) && (track.ClickTarget != track.Clicked || track.ClickTarget?.Get<Selectable>() is { takesDoubleAsOne: true }))
        {
            pointer.Pressed = pointer.Dragged = track.ClickTarget = null;
            return;
        }
        pointer.Pressed = HandlerOf<IPointerDown>(over) ?? track.ClickTarget;
        pointer.Dragged = HandlerOf<IDrag>(over);
        IsFocusByKeys = false;
        Trail.Clear();
        Focus(HandlerOf<IFocus>(over));
        if (pointer.Pressed is { } pressed)
            Tell<IPointerDown>(pressed, pointer, static (c, p) => c.OnPointerDown(p));
        if (pointer.Dragged is { } dragged)
            Tell<IPotentialDrag>(dragged, pointer, static (c, p) => c.OnPotentialDrag(p));
    }

    private void Drag(PointerTrack track)
    {
        var pointer = track.Event;
        if (pointer.Dragged is not { } dragged || pointer.Delta == Vector2.Zero)
            return;
        if (dragged.IsDestroyed)
        {
            pointer.Dragged = null;
            pointer.IsDragging = false;
            return;
        }
        if (!pointer.IsDragging)
        {
            if (pointer.NeedsThreshold && IsNear(pointer.Position, pointer.PressPosition))
                return;
            pointer.IsDragging = true;
            dragged = BeginDrag(dragged, pointer);
            if (pointer.Pressed is { } pressed && pressed != dragged)
            {
                // The finger meant to drag what lies around the button, not to press it.
                Tell<IPointerUp>(pressed, pointer, static (c, p) => c.OnPointerUp(p));
                pointer.Pressed = track.ClickTarget = null;
            }
        }
        Tell<IDrag>(dragged, pointer, static (c, p) => c.OnDrag(p));
    }

    private bool IsSecondHalf(PointerTrack track, Vector2 point) =>
        track.Clicked is not null && Math.Max(0, World.Clock.RealNow - track.ClickedAt) < DoubleClickSeconds && IsNear(point, track.ClickedPlace);

    private bool IsNear(Vector2 point, Vector2 other) => Vector2.Distance(point, other) * World.Module<CameraModule>().PixelScale < DragThreshold;

    /// <summary>The innermost thing that doesn't leave the drag to another.</summary>
    private static SceneObject BeginDrag(SceneObject thing, PointerEvent pointer)
    {
        while (true)
        {
            pointer.PassesDragOn = false;
            pointer.Dragged = thing;
            Tell<IBeginDrag>(thing, pointer, static (c, p) => c.OnBeginDrag(p));
            if (!pointer.PassesDragOn || HandlerOf<IDrag>(thing.Transform.Parent?.Owner) is not { } next)
                return thing;
            thing = next;
        }
    }

    private void Release(PointerTrack track, SceneObject? over)
    {
        var pointer = track.Event;
        track.IsDown = false;
        if (pointer.Pressed is { } pressed)
            Tell<IPointerUp>(pressed, pointer, static (c, p) => c.OnPointerUp(p));
        if (track.ClickTarget is { IsDestroyed: false } target && !pointer.IsClickCancelled && HandlerOf<IPointerClick>(over) == target)
        {
            (track.Clicked, track.ClickedAt, track.ClickedPlace) = (target, double.PositiveInfinity, pointer.Position);
            Click(target, pointer);
        }
        if (pointer is { IsDragging: true, Dragged: { } dragged })
            Tell<IEndDrag>(dragged, pointer, static (c, p) => c.OnEndDrag(p));
        pointer.Pressed = pointer.Dragged = track.ClickTarget = null;
        pointer.IsDragging = false;
    }

    private void Scroll(PointerEvent pointer, Vector2 wheel)
    {
        pointer.Scroll = wheel;
        if (HandlerOf<IPointerScroll>(pointer.Over) is { } handler)
            Tell<IPointerScroll>(handler, pointer, static (c, p) => c.OnPointerScroll(p));
        pointer.Scroll = Vector2.Zero;
    }

    /// <summary>Objects above what is hovered count as hovered too: leave those no longer in the chain, enter the new ones.</summary>
    private void Hover(PointerTrack track, SceneObject? over)
    {
        if (track.Hovered == over && (over is null || !over.IsDestroyed))
            return;
        var before = track.Hovered;
        track.Hovered = over;
        for (var at = before; at is not null; at = at.Transform.Parent?.Owner)
            if (over is null || !over.Transform.IsBelow(at.Transform))
                Tell<IPointerExit>(at, track.Event, static (c, p) => c.OnPointerExit(p));
        for (var at = over; at is not null; at = at.Transform.Parent?.Owner)
            if (before is null || !before.Transform.IsBelow(at.Transform))
                Tell<IPointerEnter>(at, track.Event, static (c, p) => c.OnPointerEnter(p));
    }

    private static SceneObject? HandlerOf<T>(SceneObject? from) where T : class, IPointerHandler
    {
        for (var at = from; at is not null; at = at.Transform.Parent?.Owner)
            foreach (var component in at.ComponentList)
                if (component is T && component.Enabled)
                    return at;
        return null;
    }

    private static void Tell<T>(SceneObject thing, PointerEvent pointer, Action<T, PointerEvent> call) where T : class, IPointerHandler =>
        thing.Tell(pointer, call, evenInactive: true);

    private sealed class PointerTrack
    {
        public PointerEvent Event { get; } = new();

        public bool IsKnown { get; set; }

        public bool IsDown { get; set; }

        public SceneObject? Hovered { get; set; }

        public SceneObject? ClickTarget { get; set; }

        /// <summary>What took a click just now. Not kept for longer: its scene would stay with it.</summary>
        public SceneObject? Clicked { get; set; }

        /// <summary>The next frame's moment. What the click opened may take long to make, and who presses meanwhile hasn't seen it.</summary>
        public double ClickedAt { get; set; }

        public Vector2 ClickedPlace { get; set; }
    }
}
