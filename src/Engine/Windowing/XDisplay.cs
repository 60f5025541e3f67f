using System.Runtime.InteropServices;

namespace Sixfold.Engine;

/// <summary>Asks for the display before a window is opened, as opening one without it ends the process.</summary>
internal static partial class XDisplay
{
    // Stays open: a virtual screen that loses its last client starts anew, and refuses the window that comes next.
    private static nint connection;

    public static bool IsThere
    {
        get
        {
            if (!OperatingSystem.IsLinux() || connection != 0)
                return true;
            try
            {
                connection = XOpenDisplay(null);
                return connection != 0;
            }
            catch (DllNotFoundException)
            {
                return false;
            }
        }
    }

    [LibraryImport("libX11.so.6", StringMarshalling = StringMarshalling.Utf8)]
    private static partial nint XOpenDisplay(string? name);
}
