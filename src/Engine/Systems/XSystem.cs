using System.Numerics;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace Sixfold.Engine;

/// <summary>
/// Linux and its like, asked over one connection to the X server that lasts as long as the program: some virtual screens start anew when their
/// last client leaves.
/// </summary>
internal sealed unsafe partial class XSystem : HostSystem
{
    private const int AllMasterDevices = 1;
    private const int RawButtonPress = 15;
    private const int ClientMessage = 33;
    private const int MappingNotify = 34;
    private const int GenericEvent = 35;
    private const uint UseCoreKeyboard = 0x100;

    /// <summary>Codes of the display lie so much higher than the hardware's.</summary>
    public const int CodeOffset = 8;

    /// <summary>Events that a window manager has asked for.</summary>
    private const nint ToWindowManager = 3 << 19;

    /// <summary>Milliseconds that an input method gets to end a letter. It doesn't tell when there is none.</summary>
    private const int AnswerTime = 100;

    /// <summary>In place of a window; 0 is none at all.</summary>
    private const nuint PointerRoot = 1;

    /// <summary>Tells PulseAudio how many milliseconds to keep. By 0, which it ignores, the sound library decides.</summary>
    private const string SoundDelay = "PULSE_LATENCY_MSEC";

    /// <summary>Tell PulseAudio and PipeWire what the player's mixer is to call the program. Else that is the name of what runs it.</summary>
    private const string SoundName = "PULSE_PROP_application.name", StreamNames = "PIPEWIRE_PROPS";

    /// <summary>What others in this program do about errors, and the connection whose errors aren't theirs.</summary>
    private static delegate* unmanaged[Cdecl]<nint, void*, int> usual;
    private static nint own;

    private readonly Lazy<nint> connection = new(Connect);
    private readonly XInputMethod? inputMethod = XInputMethod.Find();
    private readonly bool[] clicked = new bool[3];
    private bool choosesSoundDelay;
    private bool hearsClicks, hidesBars, isWriting;
    private Vector2 turned;

    internal override bool HasDisplay => Display != 0;

    internal override bool HasBarsInFront => !hidesBars;

    internal override bool IsKeyboardFree
    {
        get
        {
            if (!HasDisplay)
                return false;
            nuint window;
            int revertTo;
            _ = XGetInputFocus(Display, &window, &revertTo);
            return window <= PointerRoot;
        }
    }

    internal override int KeysDown
    {
        get
        {
            if (!HasDisplay)
                return base.KeysDown;
            var down = stackalloc ulong[4];
            _ = XQueryKeymap(Display, (byte*)down);
            return BitOperations.PopCount(down[0]) + BitOperations.PopCount(down[1]) + BitOperations.PopCount(down[2]) + BitOperations.PopCount(down[3]);
        }
    }

    internal override bool IsDown(Key key)
    {
        if (!HasDisplay)
            return false;
        var down = stackalloc byte[32];
        _ = XQueryKeymap(Display, down);
        var code = ScanCodes.Of(key) + CodeOffset;
        return (down[code / 8] & (1 << (code % 8))) != 0;
    }

    /// <remarks>
    /// Only a try tells. It keeps the pointer within the whole screen: one that names no bounds takes away those of the program that holds the
    /// pointer, though it fails. In a Wayland session the view would then stop turning at the window's edge.
    /// </remarks>
    internal override bool IsPointerFree
    {
        get
        {
            if (!HasDisplay)
                return false;
            var screen = XDefaultRootWindow(Display);
            if (XGrabPointer(Display, screen, 1, 0, 1, 1, screen, 0, 0) != 0)
                return false;
            _ = XUngrabPointer(Display, 0);
            _ = XSync(Display, 0);
            return true;
        }
    }

    /// <remarks>XWayland lets a hidden pointer go on and on beyond the edge only if it is above the window at that moment.</remarks>
    internal override bool NeedsPointerAbove => !string.IsNullOrEmpty(Environment.GetEnvironmentVariable("WAYLAND_DISPLAY"));

    private nint Display => connection.Value;

    public override IReadOnlyList<string> ReadLanguages()
    {
        string[] variables = ["LC_ALL", "LC_MESSAGES", "LANG"];
        var locale = variables.Select(Environment.GetEnvironmentVariable).FirstOrDefault(value => !string.IsNullOrEmpty(value)) ?? "";
        return [locale.Split('.', '@')[0].Replace('_', '-')];
    }

    /// <remarks>
    /// Libraries read the system's variables at any time, on any thread. To add one moves them all, so that has to happen first; another
    /// value only takes the place of the old one.
    /// </remarks>
    public override void PrepareSound()
    {
        choosesSoundDelay = Environment.GetEnvironmentVariable(SoundDelay) is null;
        SetSoundDelay(isShort: false);
        var name = AppDomain.CurrentDomain.FriendlyName;
        SetVariable(SoundName, name, 0);
        SetVariable(StreamNames, $$"""{ application.name = "{{name}}" node.name = "{{name}}" node.description = "{{name}}" }""", 0);
    }

    internal override bool SetSoundDelay(bool isShort) => choosesSoundDelay && SetVariable(SoundDelay, isShort ? "30" : "0", 1) == 0;

    /// <remarks>The library asks then which input method it is to use. Programs that the game starts need the player's own again.</remarks>
    internal override void PrepareWindow()
    {
        if (inputMethod is not null)
            SetVariable(XInputMethod.Variable, "@im=none", 1);
    }

    internal override void ReadWriting(InputSnapshot into, bool isWriting)
    {
        if (inputMethod is null || !HasDisplay)
            return;
        // Also after the end: the window may tell only then of the Enter by which it came, and that would count again.
        Listen();
        inputMethod.Read(into);
        if (this.isWriting == isWriting)
            return;
        nuint window = 0;
        int revertTo;
        if (isWriting)
            _ = XGetInputFocus(Display, &window, &revertTo);
        // Another program may just have taken the keyboard. What is written there is its own.
        if (isWriting && !IsOwn(window))
            return;
        this.isWriting = isWriting;
        inputMethod.Listen(Display, window);
    }

    internal override string TakeComposed()
    {
        if (inputMethod is not { IsComposing: true })
            return "";
        isWriting = false;
        inputMethod.Listen(Display, 0);
        for (var asked = Environment.TickCount64; ; Thread.Sleep(1))
        {
            Listen();
            if (inputMethod.TakeText() is var text && (text.Length > 0 || Environment.TickCount64 - asked > AnswerTime))
                return text;
        }
    }

    internal override void ReadClicks(Span<bool> pressed)
    {
        pressed.Clear();
        if (!HasDisplay)
            return;
        if (!hearsClicks)
            ListenForClicks();
        Listen();
        clicked.CopyTo(pressed);
        Array.Clear(clicked);
    }

    private void Listen()
    {
        var memory = stackalloc byte[256];
        while (XPending(Display) > 0)
        {
            _ = XNextEvent(Display, memory);
            var happened = (Cookie*)memory;
            if (inputMethod?.Take(memory) == true)
                continue;
            if (happened->Type == MappingNotify)
                _ = XRefreshKeyboardMapping(memory);
            if (happened->Type != GenericEvent || XGetEventData(Display, happened) == 0)
                continue;
            if (happened->EventType == RawButtonPress)
                NotePress(((RawEvent*)happened->Data)->Detail, clicked);
            XFreeEventData(Display, happened);
        }
    }

    internal override Vector2 ReadWheel(Vector2 last)
    {
        var all = turned;
        turned = Vector2.Zero;
        return Farther(last, all);
    }

    /// <summary>
    /// Asks the window manager. GNOME's takes any window that covers the screen for one that has asked, and lets it become smaller only when it asks
    /// for that, too; those that lay all windows side by side let none cover the screen unasked.
    /// </summary>
    internal override void HideBars(bool areHidden)
    {
        if (!HasDisplay)
            return;
        hidesBars = false;
        if (FindWindow() is not 0 and var window)
        {
            hidesBars = areHidden;
            var wish = new StateWish
            {
                Type = ClientMessage,
                Window = window,
                Kind = XInternAtom(Display, "_NET_WM_STATE", 0),
                Format = 32,
                IsAdded = areHidden ? 1 : 0,
                State = XInternAtom(Display, "_NET_WM_STATE_FULLSCREEN", 0),
                Source = 1,
            };
            _ = XSendEvent(Display, XDefaultRootWindow(Display), 0, ToWindowManager, &wish);
        }
        _ = XSync(Display, 0);
    }

    private protected override void FindLetters(Span<char> letters)
    {
        if (!HasDisplay)
            return;
        // Its first byte is the layout in use, where there are several.
        var state = stackalloc byte[64];
        _ = XkbGetState(Display, UseCoreKeyboard, state);
        for (var i = 0; i < letters.Length; i++)
            Take((char)XkbKeycodeToKeysym(Display, (byte)(ScanCodes.Of((Key)UnitedStatesLetters[i]) + CodeOffset), state[0], 0), ref letters[i]);
    }

    /// <summary>This program's, once there is a window manager that knows it; else 0.</summary>
    private nuint FindWindow()
    {
        foreach (var window in Read(XDefaultRootWindow(Display), "_NET_CLIENT_LIST"))
            if (IsOwn(window))
                return window;
        return 0;
    }

    private bool IsOwn(nuint window) => Read(window, "_NET_WM_PID") is [var owner] && owner == (nuint)Environment.ProcessId;

    private nuint[] Read(nuint window, string property)
    {
        nuint kind, count, left;
        int format;
        nuint* values = null;
        _ = XGetWindowProperty(Display, window, XInternAtom(Display, property, 0), 0, 1024, 0, 0, &kind, &format, &count, &left, &values);
        var read = values is null || format != 32 ? [] : new ReadOnlySpan<nuint>(values, (int)count).ToArray();
        if (values is not null)
            _ = XFree(values);
        return read;
    }

    /// <summary>Another program's window may end in the moment in which it is asked for. The library's own answer to that ends the game.</summary>
    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static int OnError(nint display, void* error) => display == own ? 0 : usual(display, error);

    /// <summary>A notch of the wheel is a button of its own here, one for each way.</summary>
    private void NotePress(int button, Span<bool> pressed)
    {
        if (button is >= 1 and <= 3)
            pressed[(int)(button switch { 1 => MouseButton.Left, 2 => MouseButton.Middle, _ => MouseButton.Right })] = true;
        else
            turned += button switch { 4 => Vector2.UnitY, 5 => -Vector2.UnitY, 6 => Vector2.UnitX, 7 => -Vector2.UnitX, _ => Vector2.Zero };
    }

    private static nint Connect()
    {
        try
        {
            own = XOpenDisplay(0);
            usual = XSetErrorHandler(&OnError);
            return own;
        }
        catch (DllNotFoundException)
        {
            return 0;
        }
    }

    private void ListenForClicks()
    {
        hearsClicks = true;
        if (inputMethod is not null)
            SetVariable(XInputMethod.Variable, inputMethod.Name, 1);
        try
        {
            var (major, minor) = (2, 2);
            if (XIQueryVersion(Display, &major, &minor) != 0)
                return;
            var bits = stackalloc byte[4];
            bits[RawButtonPress / 8] |= 1 << (RawButtonPress % 8);
            var mask = new EventMask { DeviceId = AllMasterDevices, Length = 4, Bits = bits };
            _ = XISelectEvents(Display, XDefaultRootWindow(Display), &mask, 1);
            _ = XFlush(Display);
        }
        catch (DllNotFoundException error)
        {
            Log.Info($"Short clicks may be missed: {error.Message}");
        }
    }

    [LibraryImport("libc", EntryPoint = "setenv", StringMarshalling = StringMarshalling.Utf8)]
    private static partial int SetVariable(string name, string value, int replaces);

    [LibraryImport("libX11.so.6")]
    private static partial nint XOpenDisplay(nint name);

    [LibraryImport("libX11.so.6")]
    private static partial nuint XDefaultRootWindow(nint display);

    [LibraryImport("libX11.so.6")]
    private static partial int XFlush(nint display);

    [LibraryImport("libX11.so.6")]
    private static partial int XGetInputFocus(nint display, nuint* window, int* revertTo);

    [LibraryImport("libX11.so.6")]
    private static partial int XGrabPointer(nint display, nuint window, int tellsOwner, uint events, int pointerMode, int keyboardMode, nuint within, nuint cursor, nuint time);

    [LibraryImport("libX11.so.6")]
    private static partial int XUngrabPointer(nint display, nuint time);

    [LibraryImport("libX11.so.6")]
    private static partial int XSync(nint display, int drops);

    /// <param name="display">The connection.</param>
    /// <param name="down">32 bytes, for a bit of each code.</param>
    [LibraryImport("libX11.so.6")]
    private static partial int XQueryKeymap(nint display, byte* down);

    [LibraryImport("libX11.so.6")]
    private static partial int XPending(nint display);

    [LibraryImport("libX11.so.6")]
    private static partial int XNextEvent(nint display, byte* into);

    [LibraryImport("libX11.so.6")]
    private static partial int XRefreshKeyboardMapping(byte* happened);

    [LibraryImport("libX11.so.6")]
    private static partial int XkbGetState(nint display, uint device, byte* state);

    [LibraryImport("libX11.so.6")]
    private static partial nuint XkbKeycodeToKeysym(nint display, byte code, int group, int level);

    [LibraryImport("libX11.so.6")]
    private static partial int XGetEventData(nint display, Cookie* cookie);

    [LibraryImport("libX11.so.6")]
    private static partial void XFreeEventData(nint display, Cookie* cookie);

    [LibraryImport("libXi.so.6")]
    private static partial int XIQueryVersion(nint display, int* major, int* minor);

    [LibraryImport("libXi.so.6")]
    private static partial int XISelectEvents(nint display, nuint window, EventMask* masks, int count);

    [LibraryImport("libX11.so.6", StringMarshalling = StringMarshalling.Utf8)]
    private static partial nuint XInternAtom(nint display, string name, int onlyIfThere);

    [LibraryImport("libX11.so.6")]
    private static partial int XGetWindowProperty(
        nint display, nuint window, nuint property, nint from, nint length, int deletes, nuint asked, nuint* kind, int* format, nuint* count, nuint* left, nuint** values);

    [LibraryImport("libX11.so.6")]
    private static partial int XFree(void* memory);

    [LibraryImport("libX11.so.6")]
    private static partial int XSendEvent(nint display, nuint window, int goesUp, nint events, void* sent);

    [LibraryImport("libX11.so.6")]
    private static partial delegate* unmanaged[Cdecl]<nint, void*, int> XSetErrorHandler(delegate* unmanaged[Cdecl]<nint, void*, int> handler);

    [StructLayout(LayoutKind.Sequential)]
    private struct EventMask
    {
        public int DeviceId;
        public int Length;
        public byte* Bits;
    }

    [StructLayout(LayoutKind.Sequential)]
    private struct Cookie
    {
        public int Type;
        public nuint Serial;
        public int IsSent;
        public nint Display;
        public int Extension;
        public int EventType;
        public uint Number;
        public void* Data;
    }

    [StructLayout(LayoutKind.Sequential)]
    private struct RawEvent
    {
        public int Type;
        public nuint Serial;
        public int IsSent;
        public nint Display;
        public int Extension;
        public int EventType;
        public nuint Time;
        public int DeviceId;
        public int SourceId;
        public int Detail;
    }

    /// <summary>Of the size that the library reads for any event.</summary>
    [StructLayout(LayoutKind.Sequential, Size = 192)]
    private struct StateWish
    {
        public int Type;
        public nuint Serial;
        public int IsSent;
        public nint Display;
        public nuint Window;
        public nuint Kind;
        public int Format;
        public nint IsAdded;
        public nuint State;
        public nuint SecondState;
        public nint Source;
    }
}
