using System.Runtime.InteropServices;

namespace Sixfold.Engine;

/// <summary>
/// A connection to the display, made before a window is opened, as opening one without a display ends the process. Hold it
/// until the window is there: some virtual screens start anew when their last client leaves.
/// </summary>
internal sealed partial class XDisplay : IDisposable
{
    private readonly nint display;

    private XDisplay(nint display) => this.display = display;

    /// <summary>Null when there is no display.</summary>
    public static XDisplay? Connect()
    {
        if (!OperatingSystem.IsLinux())
            return new XDisplay(0);
        try
        {
            return XOpenDisplay(null) is not 0 and var display ? new XDisplay(display) : null;
        }
        catch (DllNotFoundException)
        {
            return null;
        }
    }

    public void Dispose()
    {
        if (display != 0)
            _ = XCloseDisplay(display);
    }

    [LibraryImport("libX11.so.6", StringMarshalling = StringMarshalling.Utf8)]
    private static partial nint XOpenDisplay(string? name);

    [LibraryImport("libX11.so.6")]
    private static partial int XCloseDisplay(nint display);
}
