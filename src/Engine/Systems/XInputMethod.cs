using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using System.Text;

namespace Sixfold.Engine;

/// <summary>
/// The program by which a player writes Japanese, Korean or Chinese. The window's library tells also of the keys that this program keeps for
/// itself, as of the Enter that only chooses a word, and of 16 letters in a frame at most. So the library gets no such program, and while
/// somebody writes, the keyboard is heard here.
/// </summary>
/// <param name="name">As the player's system names it.</param>
internal sealed unsafe partial class XInputMethod(string name)
{
    /// <summary>Tells all programs which one they are to use.</summary>
    public const string Variable = "XMODIFIERS";

    private const int KeyPress = 2, KeyRelease = 3;
    private const nint Presses = 1, Releases = 2;
    private const uint Shift = 1, Control = 4, Alt = 8;

    /// <summary>It shows in windows of its own what isn't written yet.</summary>
    private const nint OwnWindows = 0x0408;

    /// <summary>The text is longer than the room for it.</summary>
    private const int IsLonger = -1;

    /// <summary>0 once that program has ended. Another one may take its place.</summary>
    private static nint method;

    private readonly HashSet<int> held = [];
    private readonly List<(Key Key, bool IsNew, uint State)> strokes = [];
    private readonly StringBuilder typed = new();

    /// <summary>When the last key was struck that this program hasn't given back. It may hold a letter that isn't finished.</summary>
    private nuint keptAt;

    private nint context;
    private nuint window;

    public string Name => name;

    /// <summary>Something may be left that isn't written yet.</summary>
    public bool IsComposing => IsWriting && keptAt != 0;

    private bool IsWriting => window != 0 && method != 0;

    /// <summary>Null where the player has none.</summary>
    public static XInputMethod? Find() =>
        Environment.GetEnvironmentVariable(Variable) is { } named && named.Contains("@im=", StringComparison.Ordinal) && !named.Contains("@im=none", StringComparison.Ordinal)
            ? new XInputMethod(named)
            : null;

    /// <param name="display">The connection that is to hear the keyboard.</param>
    /// <param name="focus">The window that somebody writes in; 0 when nobody does any longer.</param>
    public void Listen(nint display, nuint focus)
    {
        if (window != 0)
            _ = XSelectInput(display, window, 0);
        if (IsWriting)
            XUnsetICFocus(context);
        window = focus != 0 && Open(display, focus) ? focus : 0;
        if (window == 0)
            return;
        strokes.Clear();
        typed.Clear();
        keptAt = 0;
        _ = XSelectInput(display, window, Presses | Releases);
        XSetICFocus(context);
        // The repeats of these are no presses.
        held.Clear();
        var down = stackalloc byte[32];
        _ = XQueryKeymap(display, down);
        for (var code = 0; code < 256; code++)
            if ((down[code / 8] & (1 << (code % 8))) != 0)
                held.Add(code);
    }

    /// <summary>Takes an event of the display that is about writing.</summary>
    /// <returns>False when it is about something else.</returns>
    public bool Take(void* happened)
    {
        var key = (KeyEvent*)happened;
        var (struck, at) = (ScanCodes.At((int)key->Code - XSystem.CodeOffset), key->Time);
        if (key->Type == KeyRelease)
            held.Remove((int)key->Code);
        var isKept = XFilterEvent(happened, 0) != 0;
        // Shift comes back at once, and leaves what is being composed as it is. Some keys come back without their time.
        if (key->Type == KeyPress && struck is not (Key.None or Key.LeftShift or Key.RightShift) && (at == 0 || at >= keptAt))
            keptAt = isKept ? at : 0;
        if (isKept)
            return true;
        if (key->Type != KeyPress)
            return key->Type == KeyRelease;
        // Also what comes late is read: the input method waits for that, and would give the next letters in disorder.
        if (method == 0 || context == 0)
            return true;
        if (struck != Key.None)
            strokes.Add((struck, held.Add((int)key->Code), key->State));
        if ((key->State & (Control | Alt)) == 0)
            ReadText(key);
        return true;
    }

    /// <summary>Puts the keys that are left in the place of those that the window tells.</summary>
    public void Read(InputSnapshot into)
    {
        if (!IsWriting)
        {
            // Letters that the player struck just before he went to another window.
            into.Typed.Append(TakeText());
            return;
        }
        into.Strokes.Clear();
        into.Pressed.Clear();
        into.Typed.Clear().Append(typed);
        foreach (var (key, isNew, state) in strokes)
        {
            into.Strokes.Add(key);
            if (isNew)
                into.Pressed.Add(key);
            // The window doesn't know yet what was pressed just before.
            Hold(Key.LeftShift, Key.RightShift, state & Shift);
            Hold(Key.LeftControl, Key.RightControl, state & Control);
        }
        strokes.Clear();
        typed.Clear();

        void Hold(Key left, Key right, uint isHeld)
        {
            if (isHeld != 0 && !into.Keys.Contains(right))
                into.Keys.Add(left);
            else if (isHeld == 0 && !into.Keys.Remove(left))
                into.Keys.Remove(right);
        }
    }

    /// <summary>What has come since it was last asked.</summary>
    public string TakeText()
    {
        var text = typed.ToString();
        typed.Clear();
        return text;
    }

    private void ReadText(KeyEvent* key)
    {
        Span<byte> text = stackalloc byte[256];
        int length, status;
        while (true)
        {
            fixed (byte* room = text)
                length = Xutf8LookupString(context, key, room, text.Length, 0, &status);
            if (status != IsLonger)
                break;
            text = new byte[length];
        }
        // Enter and its like have signs of their own.
        if (length > 0 && text[0] is >= (byte)' ' and not 127)
            typed.Append(Encoding.UTF8.GetString(text[..length]));
    }

    private bool Open(nint display, nuint focus)
    {
        if (method == 0)
        {
            _ = XSetLocaleModifiers(name);
            method = XOpenIM(display, 0, 0, 0);
            context = 0;
            var onEnd = new Callback { Call = &OnEnd };
            if (method != 0)
                _ = XSetIMValues(method, "destroyCallback", &onEnd, 0);
            // A held key then comes up once.
            _ = XkbSetDetectableAutoRepeat(display, 1, 0);
        }
        if (method != 0 && context == 0)
            context = XCreateIC(method, "inputStyle", OwnWindows, "clientWindow", focus, "focusWindow", focus, 0);
        return context != 0;
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static void OnEnd(nint ended, nint own, nint nothing) => method = 0;

    [LibraryImport("libX11.so.6", StringMarshalling = StringMarshalling.Utf8)]
    private static partial nint XSetLocaleModifiers(string modifiers);

    [LibraryImport("libX11.so.6")]
    private static partial nint XOpenIM(nint display, nint resources, nint name, nint kind);

    [LibraryImport("libX11.so.6", StringMarshalling = StringMarshalling.Utf8)]
    private static partial nint XSetIMValues(nint method, string name, Callback* value, nint end);

    [LibraryImport("libX11.so.6", StringMarshalling = StringMarshalling.Utf8)]
    private static partial nint XCreateIC(nint method, string style, nint styleValue, string client, nuint clientWindow, string focus, nuint focusWindow, nint end);

    [LibraryImport("libX11.so.6")]
    private static partial void XSetICFocus(nint context);

    [LibraryImport("libX11.so.6")]
    private static partial void XUnsetICFocus(nint context);

    [LibraryImport("libX11.so.6")]
    private static partial int XSelectInput(nint display, nuint window, nint events);

    [LibraryImport("libX11.so.6")]
    private static partial int XQueryKeymap(nint display, byte* down);

    [LibraryImport("libX11.so.6")]
    private static partial int XFilterEvent(void* happened, nuint window);

    [LibraryImport("libX11.so.6")]
    private static partial int Xutf8LookupString(nint context, KeyEvent* key, byte* text, int room, nint symbol, int* status);

    [LibraryImport("libX11.so.6")]
    private static partial int XkbSetDetectableAutoRepeat(nint display, int isWanted, nint isSupported);

    [StructLayout(LayoutKind.Sequential)]
    private struct Callback
    {
        public nint Own;
        public delegate* unmanaged[Cdecl]<nint, nint, nint, void> Call;
    }

    [StructLayout(LayoutKind.Sequential)]
    private struct KeyEvent
    {
        public int Type;
        public nuint Serial;
        public int IsSent;
        public nint Display;
        public nuint Window, Root, Below, Time;
        public int X, Y, RootX, RootY;
        public uint State, Code;
        public int IsSameScreen;
    }
}
