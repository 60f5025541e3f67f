using System.Numerics;

namespace Sixfold.Engine;

/// <summary>
/// Keyboard, mouse and touch. Everything that points is also a <see cref="Finger"/>: the mouse is one while its left button
/// is held. Positions are reference pixels from the lower left.
/// </summary>
public sealed class InputModule : WorldModule
{
    /// <summary>A press shorter than this that did not move is a tap.</summary>
    public const double TapSeconds = 0.5;

    /// <summary>Seconds between two looks at the keyboard's layout.</summary>
    private const double LayoutInterval = 1;

    /// <summary>From a hand's first click to the second press of a double one, on a slow machine too.</summary>
    private const double DoubleClickSeconds = 0.25;

    private readonly InputSnapshot now = new();
    private readonly HashSet<Key> takenPresses = [];
    private readonly bool[] buttonsBefore = new bool[3];
    private readonly List<Finger> fingers = [];
    private readonly List<Finger> lifted = [];
    private IInputDevice? device;
    private string clipboard = "";
    private double nextLayout;
    private bool hasComeFree;
    private bool hasLostFocus, isLeft;

    /// <summary>Raised for every finger, also over the interface, before any control reacts.</summary>
    public event Action<Finger>? FingerDown;

    public event Action<Finger>? FingerMove;

    public event Action<Finger>? FingerUp;

    /// <summary>
    /// A short press that stayed in place; comes after <see cref="FingerUp"/>. The second half of a double click is none, or it would close what
    /// the first has opened.
    /// </summary>
    public event Action<Finger>? FingerTap;

    /// <summary>The player changed to another keyboard: <see cref="LetterOf"/> answers anew.</summary>
    public event Action? LettersChanged;

    public override int Order => -100;

    /// <summary>Those that are down, the first pressed first.</summary>
    public IReadOnlyList<Finger> Fingers => fingers;

    /// <summary>Where the mouse is, or the finger that moved last.</summary>
    public Vector2 PointerPosition { get; private set; }

    public Vector2 MousePosition => now.Mouse;

    /// <summary>True once a mouse showed itself; a touch screen alone hovers nothing.</summary>
    public bool HasMouse { get; private set; }

    /// <summary>The player has touched the screen since last using keys or mouse.</summary>
    public bool IsTouched { get; private set; }

    /// <summary>Way of the mouse in this frame, also while it is captured.</summary>
    public Vector2 PointerDelta => now.MouseDelta;

    /// <summary>Notches turned in this frame; y is above 0 away from the hand.</summary>
    public Vector2 Wheel => now.Wheel;

    /// <summary>In this frame the player moves, holds or turns anything that he plays with.</summary>
    public bool IsInUse => now.MouseDelta != Vector2.Zero || now.Wheel != Vector2.Zero || now.Keys.Count > 0 || now.Touches.Count > 0 || now.Buttons.AsSpan().Contains(true);

    /// <summary>Characters typed in this frame, as the keyboard's layout gives them.</summary>
    public string TypedText { get; private set; } = "";

    /// <summary>Keys struck in this frame in their order, with the repeats of a held key.</summary>
    public IReadOnlyList<Key> Strokes => now.Strokes;

    /// <summary>
    /// Hides the mouse pointer and holds it, for looking around. It then presses nothing of the interface; its buttons and way
    /// stay readable.
    /// </summary>
    public bool IsPointerCaptured
    {
        get;
        set
        {
            // The way to the click that takes the pointer must not turn the view.
            if (field != value)
                (now.MouseDelta, hasComeFree) = (Vector2.Zero, !value);
            field = value;
            device?.CapturePointer(value);
        }
    }

    /// <summary>Text of the system's clipboard; headless, one of the world's own.</summary>
    public string Clipboard
    {
        get => device?.Clipboard ?? clipboard;
        set
        {
            clipboard = value;
            if (device is not null)
                device.Clipboard = value;
        }
    }

    /// <summary>
    /// What the player's own keyboard prints on the keys A to Z and on those for ;',./ of a US one, in this order. With a window it follows the
    /// system's layout.
    /// </summary>
    public string Letters
    {
        get;
        set
        {
            if (field == value)
                return;
            field = value;
            LettersChanged?.Invoke();
        }
    } = HostSystem.UnitedStatesLetters;

    /// <summary>Plays input as a person would give it; works beside the real devices.</summary>
    public PlayedInput Played => field ??= new PlayedInput(World);

    /// <summary>
    /// The mouse works the interface. Captured it doesn't, nor in the frame after the player went to another window: buttons come up by themselves
    /// then, and have clicked nothing.
    /// </summary>
    internal bool IsMouseFree => !IsPointerCaptured && !isLeft;

    /// <summary>True while the key is down.</summary>
    public bool IsHeld(Key key) => now.Keys.Contains(key);

    /// <summary>True in the frame it went down, unless the press has done its work already.</summary>
    public bool IsPressed(Key key) => WentDown(key) && !takenPresses.Contains(key);

    /// <summary>Asks like <see cref="IsPressed(Key)"/>, for whoever acts on the press: it then means nothing else to anybody.</summary>
    public bool TakePress(Key key) => WentDown(key) && takenPresses.Add(key);

    /// <summary>True while the button is down.</summary>
    public bool IsHeld(MouseButton button) => now.Buttons[(int)button];

    /// <summary>True in the frame it went down.</summary>
    public bool IsPressed(MouseButton button) => now.Buttons[(int)button] && !buttonsBefore[(int)button];

    /// <summary>What the player's own keyboard prints on a letter key.</summary>
    public char LetterOf(Key key) =>
        HasLetter(key) ? Letters[HostSystem.UnitedStatesLetters.IndexOf((char)key)]
        : throw new ArgumentOutOfRangeException(nameof(key), key, "This key has no letter.");

    protected internal override void OnAdded()
    {
        if (!World.Options.IsHeadless)
        {
            device = new WindowInput(World);
            ForgetClicks();
            FollowLayout();
            World.Module<PointerModule>().DoubleClickSeconds = DoubleClickSeconds;
        }
        World.Module<PointerModule>();
    }

    protected internal override void OnFocusLost() => hasLostFocus = true;

    protected internal override void OnReceive()
    {
        (isLeft, hasLostFocus) = (hasLostFocus, false);
        takenPresses.Clear();
        now.Buttons.CopyTo(buttonsBefore, 0);
        now.BeginFrame();
        device?.Read(now, World.Module<PointerModule>().Focused?.Get<TextInput>() is { isSecret: false });
        if (device is not null && World.Clock.RealNow >= nextLayout)
            FollowLayout();
        Played.Read(now);
        HasMouse |= now.MouseDelta != Vector2.Zero || now.Buttons[0];
        if (now.Touches.Count > 0)
            IsTouched = true;
        else if (now.MouseDelta != Vector2.Zero || now.Buttons[0] || now.Keys.Count > 0)
            IsTouched = false;
        TypedText = now.Typed.Length == 0 ? "" : now.Typed.ToString();
        UpdateFingers();
    }

    /// <inheritdoc cref="HostSystem.TakeComposed"/>
    internal string TakeComposed() => device?.TakeComposed() ?? "";

    /// <summary>Some keyboard has a letter there.</summary>
    internal static bool HasLetter(Key key) => HostSystem.UnitedStatesLetters.Contains((char)key);

    /// <summary>True in the frame it went down, whoever took the press. Strokes of keys that didn't are repeats.</summary>
    internal bool WentDown(Key key) => now.Pressed.Contains(key);

    /// <summary>The game has rested: what was clicked meanwhile was clicked elsewhere.</summary>
    internal void ForgetClicks() => device?.ForgetClicks();

    private void FollowLayout()
    {
        nextLayout = World.Clock.RealNow + LayoutInterval;
        Span<char> letters = stackalloc char[HostSystem.UnitedStatesLetters.Length];
        HostSystem.Current.ReadLetters(letters);
        if (!letters.SequenceEqual(Letters))
            Letters = new string(letters);
    }

    private void UpdateFingers()
    {
        foreach (var finger in fingers)
        {
            finger.IsNew = false;
            finger.PreviousPosition = finger.Position;
        }
        // A pointer that has come free lies elsewhere than when it was taken, also before it moves.
        if (!IsPointerCaptured && (hasComeFree || now.MouseDelta != Vector2.Zero))
            PointerPosition = now.Mouse;
        hasComeFree = false;

        lifted.Clear();
        for (var i = fingers.Count - 1; i >= 0; i--)
            if (!IsStillDown(fingers[i]))
            {
                lifted.Insert(0, fingers[i]);
                fingers.RemoveAt(i);
            }
        foreach (var finger in lifted)
            Lift(finger);

        if (now.Buttons[0] && IsMouseFree)
            Follow(Finger.MouseId, now.Mouse, isNewAllowed: !buttonsBefore[0]);
        foreach (var (id, position) in now.Touches)
            Follow(id, position, isNewAllowed: true);
    }

    private bool IsStillDown(Finger finger)
    {
        if (finger.Id == Finger.MouseId)
            return now.Buttons[0] && IsMouseFree;
        foreach (var touch in now.Touches)
            if (touch.Id == finger.Id)
                return true;
        return false;
    }

    private void Follow(int id, Vector2 position, bool isNewAllowed)
    {
        Finger? finger = null;
        foreach (var known in fingers)
            if (known.Id == id)
                finger = known;
        if (finger is null)
        {
            if (!isNewAllowed)
                return;
            finger = new Finger(id, position, World.Clock.RealNow);
            fingers.Add(finger);
            PointerPosition = position;
            finger.BeganOverUi = World.Module<PointerModule>().IsOverUi(position);
            finger.IsSecondHalf = id == Finger.MouseId && World.Module<PointerModule>().IsSecondHalf(position);
            Raise(FingerDown, finger);
            return;
        }
        if (finger.Position == position)
            return;
        finger.Position = PointerPosition = position;
        var threshold = World.Module<PointerModule>().DragThreshold / World.Module<CameraModule>().PixelScale;
        if (Vector2.Distance(position, finger.StartPosition) > threshold)
            finger.HasMoved = true;
        Raise(FingerMove, finger);
    }

    private void Lift(Finger finger)
    {
        finger.IsDown = false;
        finger.IsTakenAway = finger.Id == Finger.MouseId && !IsMouseFree;
        if (finger.Id == Finger.MouseId && !finger.IsTakenAway)
            finger.Position = now.Mouse;
        Raise(FingerUp, finger);
        if (finger is { IsTakenAway: false, HasMoved: false, IsSecondHalf: false } && World.Clock.RealNow - finger.StartTime <= TapSeconds)
            Raise(FingerTap, finger);
    }

    /// <summary>One listener's error ends that call only; listeners may come and go meanwhile.</summary>
    private static void Raise(Action<Finger>? listeners, Finger finger)
    {
        if (listeners is null)
            return;
        foreach (var listener in Delegate.EnumerateInvocationList(listeners))
        {
            try
            {
                listener(finger);
            }
            catch (Exception error)
            {
                Log.Exception(error, "a listener of fingers");
            }
        }
    }
}
