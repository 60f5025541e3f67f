using System.Runtime.InteropServices;

namespace Sixfold.Server;

/// <summary>
/// Windows ends waits only 64 times a second unless a program asks for more, and whatever players send each other would wait that long here. Where
/// the server is part of a game, its window has asked.
/// </summary>
internal static partial class PromptWaits
{
    public static void Begin()
    {
        if (OperatingSystem.IsWindows())
            _ = BeginPeriod(milliseconds: 1);
    }

    [LibraryImport("winmm.dll", EntryPoint = "timeBeginPeriod")]
    private static partial uint BeginPeriod(uint milliseconds);
}
