using System.Runtime.InteropServices;

namespace Sixfold.Engine;

/// <summary>Asks for the display before a window is opened, as opening one without it ends the process.</summary>
internal static partial class XDisplay
{
    public static bool IsThere
    {
        get
        {
            if (!OperatingSystem.IsLinux())
                return true;
            try
            {
                var display = XOpenDisplay(null);
                if (display == 0)
                    return false;
                _ = XCloseDisplay(display);
                return true;
            }
            catch (DllNotFoundException)
            {
                return false;
            }
        }
    }

    [LibraryImport("libX11.so.6", StringMarshalling = StringMarshalling.Utf8)]
    private static partial nint XOpenDisplay(string? name);

    [LibraryImport("libX11.so.6")]
    private static partial int XCloseDisplay(nint display);
}
