using System.Numerics;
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
    private const int MappingNotify = 34;
    private const int GenericEvent = 35;
    private const uint UseCoreKeyboard = 0x100;

    /// <summary>Codes of the display lie so much higher than the hardware's.</summary>
    private const int CodeOffset = 8;

    /// <summary>In place of a window; 0 is none at all.</summary>
    private const nuint PointerRoot = 1;

    /// <summary>Tells PulseAudio how many milliseconds to keep. By 0, which it ignores, the sound library decides.</summary>
    private const string SoundDelay = "PULSE_LATENCY_MSEC";

    private readonly Lazy<nint> connection = new(Connect);
    private bool choosesSoundDelay;
    private bool hearsClicks;
    private Vector2 turned;

    internal override bool HasDisplay => Display != 0;

    internal override bool HasBarsInFront => true;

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
    }

    internal override bool SetSoundDelay(bool isShort) => choosesSoundDelay && SetVariable(SoundDelay, isShort ? "30" : "0", 1) == 0;

    internal override void ReadClicks(Span<bool> pressed)
    {
        pressed.Clear();
        if (!HasDisplay)
            return;
        if (!hearsClicks)
            ListenForClicks();
        var memory = stackalloc byte[256];
        while (XPending(Display) > 0)
        {
            _ = XNextEvent(Display, memory);
            var happened = (Cookie*)memory;
            if (happened->Type == MappingNotify)
                _ = XRefreshKeyboardMapping(memory);
            if (happened->Type != GenericEvent || XGetEventData(Display, happened) == 0)
                continue;
            if (happened->EventType == RawButtonPress)
                NotePress(((RawEvent*)happened->Data)->Detail, pressed);
            XFreeEventData(Display, happened);
        }
    }

    internal override Vector2 ReadWheel(Vector2 last)
    {
        var all = turned;
        turned = Vector2.Zero;
        return Farther(last, all);
    }

    private protected override void FindLetters(Span<char> letters)
    {
        if (!HasDisplay)
            return;
        // Its first byte is the layout in use, where there are several.
        var state = stackalloc byte[64];
        _ = XkbGetState(Display, UseCoreKeyboard, state);
        for (var i = 0; i < letters.Length; i++)
            Take((char)XkbKeycodeToKeysym(Display, (byte)(ScanCodes.Of(Key.A + i) + CodeOffset), state[0], 0), ref letters[i]);
    }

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
            return XOpenDisplay(0);
        }
        catch (DllNotFoundException)
        {
            return 0;
        }
    }

    private void ListenForClicks()
    {
        hearsClicks = true;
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
}
