using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Raylib_cs;

namespace Sixfold.Engine;

/// <summary>
/// Where the display can't draw in three dimensions, the library that opens the window goes on without a picture and takes the process down.
/// Its last words come just before, so the player is told then, and the program ends by itself.
/// </summary>
internal static unsafe class GraphicsCheck
{
    public const string Refusal =
        "No window could be opened: the display lacks OpenGL 3.3. A newer driver may bring it; remote desktops and virtual machines often have none.";

    /// <summary>Not there at all, too old, without a format for pictures, or refused by a driver of Windows.</summary>
    private static readonly string[] Fatal = ["Error: 65542", "Error: 65543", "Error: 65545", "WGL: Failed"];

    public static void Begin() => Raylib.SetTraceLogCallback(&OnWords);

    public static void End() => Raylib.SetTraceLogCallback(null);

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static void OnWords(int level, sbyte* format, sbyte* values)
    {
        var text = Logging.GetLogMessage((nint)format, (nint)values);
        if (level >= (int)TraceLogLevel.Warning)
            Log.Warning(text);
        if (!Array.Exists(Fatal, text.Contains))
            return;
        Console.Error.WriteLine(Refusal);
        Environment.Exit(1);
    }
}
