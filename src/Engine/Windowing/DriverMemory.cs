using System.Runtime.InteropServices;

namespace Sixfold.Engine;

/// <summary>
/// A software renderer takes and frees megabytes for every frame. The C library would hand them back to the system each time,
/// and take them anew page by page, which can cost more than the drawing.
/// </summary>
internal static partial class DriverMemory
{
    private const int TrimThreshold = -1, TopPad = -2, MapThreshold = -3;
    private const int Megabyte = 1 << 20;

    /// <summary>What was freed stays with the program, up to a limit that a frame doesn't reach.</summary>
    public static void Keep()
    {
        if (!OperatingSystem.IsLinux())
            return;
        try
        {
            _ = SetOption(MapThreshold, 32 * Megabyte);
            _ = SetOption(TrimThreshold, 256 * Megabyte);
            _ = SetOption(TopPad, 16 * Megabyte);
        }
        catch (Exception error) when (error is DllNotFoundException or EntryPointNotFoundException)
        {
            // Another C library, with habits of its own.
        }
    }

    [LibraryImport("libc.so.6", EntryPoint = "mallopt")]
    private static partial int SetOption(int option, int value);
}
