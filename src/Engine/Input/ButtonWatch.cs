/*
 * Collects mouse presses through raw XInput2 events, which arrive whether or not a window of the
 * game was under the pointer. The constructor opens the connection and asks for the events. Read
 * then empties the queue without waiting, and IsKeyboardFree asks the same connection about the
 * focus. All of them hinge on the display handle, where 0 means that there is no connection.
 * Dispose closes it and comes last.
 */
using System.Runtime.InteropServices;

namespace Sixfold.Engine;

/// <summary>
/// Hears of mouse buttons on a connection of its own to the X server. The window only tells how buttons stand at the end of a
/// frame, so that on a slow machine a short click would never have happened. Elsewhere than on X it hears nothing.
/// </summary>
internal sealed unsafe partial class ButtonWatch : IDisposable
{
    /// <summary>
    /// These numbers come from the X and XInput2 headers and have to match them.
    /// </summary>
    private const int AllMasterDevices = 1;
    private const int RawButtonPress = 15;
    private const int GenericEvent = 35;

    /// <summary>In place of a window; 0 is none at all.</summary>
    private const nuint PointerRoot = 1;

    /// <summary>
    /// May be set even when XInput2 turned out to be missing; then Read finds no presses, but the
    /// focus can still be asked for and Dispose still closes the connection.
    /// </summary>
    private readonly nint display;

    public ButtonWatch()
    {
        if (!OperatingSystem.IsLinux())
            return;
        try
        {
            // A null name lets Xlib take the display from the environment.
            display = XOpenDisplay(0);
            if (display == 0)
                return;
            // The client has to announce the XInput version it speaks before it selects events.
            // Anything but 0 means the server can't serve it.
            var (major, minor) = (2, 2);
            if (XIQueryVersion(display, &major, &minor) != 0)
                return;
            var bits = stackalloc byte[4];
            // One bit per event type: 15 / 8 is byte 1 and 15 % 8 is bit 7.
            bits[RawButtonPress / 8] |= 1 << (RawButtonPress % 8);
            var mask = new EventMask { DeviceId = AllMasterDevices, Length = 4, Bits = bits };
            // Raw events are delivered to root windows only, so the selection is made there.
            _ = XISelectEvents(display, XDefaultRootWindow(display), &mask, 1);
            // Sends the request at once; otherwise it could sit in Xlib's buffer and presses until
            // then would be missed.
            _ = XFlush(display);
        }
        catch (Exception error) when (error is DllNotFoundException or EntryPointNotFoundException)
        {
            // The libraries are loaded at the first call into them, so a missing one shows up here
            // and not at program start.
            Log.Info($"Short clicks may be missed: {error.Message}");
        }
    }

    /// <summary>Marks the buttons that went down since the last time, wherever the pointer was.</summary>
    public void Read(Span<bool> pressed)
    {
        // Comes before the check, so that without a connection the caller sees no presses instead
        // of old ones.
        pressed.Clear();
        if (display == 0)
            return;
        // Has to hold Xlib's largest event, a union of 24 longs, which is 192 bytes on 64-bit
        // systems.
        var memory = stackalloc byte[256];
        // XNextEvent waits when the queue is empty, so it is called only while something is
        // pending.
        while (XPending(display) > 0)
        {
            _ = XNextEvent(display, memory);
            var happened = (Cookie*)memory;
            // The event itself is only a cookie; its data exists once XGetEventData has fetched
            // it.
            if (happened->Type != GenericEvent || XGetEventData(display, happened) == 0)
                continue;
            // X counts left, middle, right as 1, 2, 3. Higher numbers, such as those of the wheel,
            // are left out.
            if (happened->EventType == RawButtonPress && ((RawEvent*)happened->Data)->Detail is var button and >= 1 and <= 3)
                pressed[(int)(button switch { 1 => MouseButton.Left, 2 => MouseButton.Middle, _ => MouseButton.Right })] = true;
            // Each successful XGetEventData needs this, also for events that were not of interest,
            // or their data would pile up.
            XFreeEventData(display, happened);
        }
    }

    /// <summary>No window has the keyboard, as where it goes to whatever is below the pointer.</summary>
    public bool IsKeyboardFree
    {
        get
        {
            if (display == 0)
                return false;
            nuint window;
            int revertTo;
            _ = XGetInputFocus(display, &window, &revertTo);
            // The focus is 0 for none or 1 for PointerRoot; real windows have higher numbers.
            return window <= PointerRoot;
        }
    }

    /// <summary>
    /// The handle keeps its value after closing, so nothing may be called on the watch afterwards.
    /// </summary>
    public void Dispose()
    {
        if (display != 0)
            _ = XCloseDisplay(display);
    }

    [LibraryImport("libX11.so.6")]
    private static partial nint XOpenDisplay(nint name);

    [LibraryImport("libX11.so.6")]
    private static partial int XCloseDisplay(nint display);

    [LibraryImport("libX11.so.6")]
    private static partial nuint XDefaultRootWindow(nint display);

    [LibraryImport("libX11.so.6")]
    private static partial int XFlush(nint display);

    [LibraryImport("libX11.so.6")]
    private static partial int XGetInputFocus(nint display, nuint* window, int* revertTo);

    [LibraryImport("libX11.so.6")]
    private static partial int XPending(nint display);

    [LibraryImport("libX11.so.6")]
    private static partial int XNextEvent(nint display, byte* into);

    [LibraryImport("libX11.so.6")]
    private static partial int XGetEventData(nint display, Cookie* cookie);

    [LibraryImport("libX11.so.6")]
    private static partial void XFreeEventData(nint display, Cookie* cookie);

    [LibraryImport("libXi.so.6")]
    private static partial int XIQueryVersion(nint display, int* major, int* minor);

    [LibraryImport("libXi.so.6")]
    private static partial int XISelectEvents(nint display, nuint window, EventMask* masks, int count);

    /// <summary>
    /// Laid out as XIEventMask; Length counts the bytes behind Bits, not the bits.
    /// </summary>
    [StructLayout(LayoutKind.Sequential)]
    private struct EventMask
    {
        public int DeviceId;
        public int Length;
        public byte* Bits;
    }

    /// <summary>
    /// Laid out as XGenericEventCookie and placed over the event's memory, so order and widths of
    /// the fields matter. C's unsigned long is nuint here.
    /// </summary>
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
        /// <summary>
        /// Valid only between XGetEventData and XFreeEventData.
        /// </summary>
        public void* Data;
    }

    /// <summary>
    /// The beginning of XIRawEvent, as far as Detail, the button's number. It is only read through
    /// a pointer, so the fields after that can be left off.
    /// </summary>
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
