using System.Runtime.InteropServices;
using Silk.NET.Core.Contexts;
using Silk.NET.OpenAL;

namespace Sixfold.Engine;

/// <summary>
/// The sound library that lies beside the program. Loaded here, as its bindings look for it by a name that it doesn't have on Windows.
/// </summary>
internal static class SoundLibrary
{
    private static readonly LamdaNativeContext? functions = Load();

    /// <summary>Null where there is no library: nothing is heard then, and there is no microphone.</summary>
    public static ALContext? Contexts { get; } = functions is null ? null : new ALContext(functions);

    /// <inheritdoc cref="Contexts"/>
    public static AL? Al { get; } = functions is null ? null : new AL(functions);

    private static LamdaNativeContext? Load()
    {
        // The system's own beginning and ending are added to the name.
        if (NativeLibrary.TryLoad("openal", typeof(SoundLibrary).Assembly, null, out var library))
            return new LamdaNativeContext(name => NativeLibrary.TryGetExport(library, name, out var function) ? function : 0);
        Log.Warning("The sound library is missing or can't be loaded. The game is silent.");
        return null;
    }
}
