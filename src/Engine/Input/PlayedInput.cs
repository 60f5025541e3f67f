using System.Globalization;
using System.Numerics;

namespace Sixfold.Engine;

/// <summary>
/// Plays mouse, touch and keys as a person would give them, headless or in a window. Calls are lined up and take place one
/// after the other from the next frame on; a click takes two frames, a drag as long as it is told.
/// </summary>
public sealed class PlayedInput
{
    private readonly World world;
    private readonly Queue<Action<InputSnapshot>> steps = new();
    private readonly HashSet<Key> keys = [];
    private readonly Dictionary<int, Vector2> touches = [];
    private readonly bool[] buttons = new bool[3];
    private Vector2? mouse;

    internal PlayedInput(World world) => this.world = world;

    /// <summary>True while something is still to be played.</summary>
    public bool IsPlaying => steps.Count > 0;

    /// <summary>Moves the mouse there. Reference pixels from the lower left, as everywhere.</summary>
    public PlayedInput MoveTo(Vector2 point) => Then(_ => mouse = point);

    public PlayedInput Press(MouseButton button = MouseButton.Left) => Then(_ => buttons[(int)button] = true);

    public PlayedInput Release(MouseButton button = MouseButton.Left) => Then(_ => buttons[(int)button] = false);

    public PlayedInput Click(Vector2 point) => MoveTo(point).Press().Release();

    /// <summary>Clicks the middle of a thing of the interface, where it is when its turn comes.</summary>
    public PlayedInput Click(SceneObject thing) => Then(_ => mouse = MiddleOf(thing)).Press().Release();

    /// <summary>Presses, moves evenly and releases.</summary>
    public PlayedInput Drag(Vector2 from, Vector2 to, int frames = 10)
    {
        MoveTo(from).Press();
        for (var i = 1; i <= frames; i++)
            MoveTo(Vector2.Lerp(from, to, (float)i / frames));
        return Release();
    }

    /// <summary>Puts a finger on the screen, or moves one that is there.</summary>
    public PlayedInput Touch(int finger, Vector2 point) => Then(_ => touches[finger] = point);

    public PlayedInput Lift(int finger) => Then(_ => touches.Remove(finger));

    public PlayedInput Tap(Vector2 point, int finger = 0) => Touch(finger, point).Lift(finger);

    /// <summary>Notches of the wheel, above 0 away from the hand.</summary>
    public PlayedInput Turn(float notches) => Then(input => input.Wheel += new Vector2(0, notches));

    /// <summary>Holds a key until <see cref="Up"/>; until then, further calls are its repeats.</summary>
    public PlayedInput Down(Key key) => Then(input =>
    {
        if (keys.Add(key))
            input.Pressed.Add(key);
        input.Strokes.Add(key);
    });

    public PlayedInput Up(Key key) => Then(_ => keys.Remove(key));

    /// <summary>Strikes a key, with others held: <c>Strike(Key.V, Key.LeftControl)</c>.</summary>
    public PlayedInput Strike(Key key, params Key[] held)
    {
        foreach (var other in held)
            Down(other);
        Down(key).Up(key);
        foreach (var other in held)
            Up(other);
        return this;
    }

    public PlayedInput Type(string text) => Then(input => input.Typed.Append(text));

    public PlayedInput Wait(int frames)
    {
        for (var i = 0; i < frames; i++)
            Then(static _ => { });
        return this;
    }

    /// <summary>
    /// Lines up what a line of text asks for, so that a test can play another process: "click Play", "click 960 540",
    /// "move 10 10", "drag 100 100 400 100", "type Hello", "key Enter", "turn -2", "wait 30". Names are those of objects.
    /// False when it asks for nothing known.
    /// </summary>
    public bool Say(string line)
    {
        var space = line.IndexOf(' ');
        var (verb, rest) = space < 0 ? (line, "") : (line[..space], line[(space + 1)..]);
        var places = Numbers(rest);
        switch (verb)
        {
            case "click" when places.Length == 2:
                Click(new Vector2(places[0], places[1]));
                return true;
            case "click" when world.Find(rest) is { } thing:
                Click(thing);
                return true;
            case "move" when places.Length == 2:
                MoveTo(new Vector2(places[0], places[1]));
                return true;
            case "drag" when places.Length == 4:
                Drag(new Vector2(places[0], places[1]), new Vector2(places[2], places[3]));
                return true;
            case "type":
                Type(rest);
                return true;
            case "key" when Enum.TryParse<Key>(rest, ignoreCase: true, out var key):
                Strike(key);
                return true;
            case "hold" when Enum.TryParse<Key>(rest, ignoreCase: true, out var key):
                Down(key);
                return true;
            case "let" when Enum.TryParse<Key>(rest, ignoreCase: true, out var key):
                Up(key);
                return true;
            case "turn" when places.Length == 1:
                Turn(places[0]);
                return true;
            case "wait" when places.Length == 1:
                Wait((int)places[0]);
                return true;
        }
        return false;
    }

    /// <summary>None when anything in the text is no number.</summary>
    private static float[] Numbers(string text)
    {
        var parts = text.Split(' ', StringSplitOptions.RemoveEmptyEntries);
        var numbers = new float[parts.Length];
        for (var i = 0; i < parts.Length; i++)
            if (!float.TryParse(parts[i], CultureInfo.InvariantCulture, out numbers[i]))
                return [];
        return numbers;
    }

    internal void Read(InputSnapshot into)
    {
        foreach (var key in keys)
            into.Keys.Remove(key);
        // A movement of the real mouse takes the played one's place.
        if (into.MouseDelta != Vector2.Zero)
            mouse = null;
        // A hand that takes the mouse moves it from where it lies; one that is captured lies nowhere.
        var before = mouse ?? (world.Module<InputModule>().IsPointerCaptured ? null : into.Mouse);
        if (steps.TryDequeue(out var step))
            step(into);
        foreach (var key in keys)
            into.Keys.Add(key);
        for (var i = 0; i < buttons.Length; i++)
            if (world.Options.IsHeadless || buttons[i])
                into.Buttons[i] = buttons[i];
        if (mouse is { } at)
        {
            into.Mouse = at;
            into.MouseDelta += at - (before ?? at);
        }
        foreach (var (id, position) in touches)
            into.Touches.Add((id, position));
    }

    /// <summary>Where the thing's middle shows, as a screen point.</summary>
    public static Vector2 MiddleOf(SceneObject thing)
    {
        if (thing.Transform is not RectTransform rect)
            return thing.World.Module<CameraModule>().Main is { } camera ? Flat(camera.WorldToScreen(thing.Transform.Position)) : default;
        var middle = rect.ToWorld(new Vector3((rect.Min + rect.Max) / 2, 0));
        return thing.GetInParents<Canvas>()?.Root is { IsInWorld: true } root && (root.Camera ?? Camera.Main) is { } eye ? Flat(eye.WorldToScreen(middle)) : Flat(middle);

        static Vector2 Flat(Vector3 point) => new(point.X, point.Y);
    }

    private PlayedInput Then(Action<InputSnapshot> play)
    {
        steps.Enqueue(play);
        return this;
    }
}
