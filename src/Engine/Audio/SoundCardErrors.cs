using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace Sixfold.Engine;

/// <summary>
/// The system's sound library writes a dozen lines to the terminal whenever it looks for a card that isn't there. The game
/// says so itself, once.
/// </summary>
internal static unsafe partial class SoundCardErrors
{
    private static bool isSilent;

    public static void Silence()
    {
        if (isSilent || !OperatingSystem.IsLinux())
            return;
        isSilent = true;
        try
        {
            SetErrorHandler(&Ignore);
        }
        catch (Exception error) when (error is DllNotFoundException or EntryPointNotFoundException)
        {
            // Without the library there are no errors to silence.
        }
    }

    [LibraryImport("libasound.so.2", EntryPoint = "snd_lib_error_set_handler")]
    private static partial int SetErrorHandler(delegate* unmanaged[Cdecl]<byte*, int, byte*, int, byte*, void> handler);

    // The library passes more arguments than these; a callee may ignore them.
    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static void Ignore(byte* file, int line, byte* function, int error, byte* format) { }
}
