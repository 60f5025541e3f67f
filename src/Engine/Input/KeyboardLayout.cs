using System.Runtime.InteropServices;

namespace Sixfold.Engine;

/// <summary>What the player's keyboard prints on its letter keys: the places W, A, S and D read Z, Q, S and D on a French one.</summary>
internal static partial class KeyboardLayout
{
    private const string Places = "QWERTYUIOP    ASDFGHJKL     ZXCVBNM";

    /// <summary>The code of the first of these places, as the hardware counts.</summary>
    private const int FirstCode = 16;

    /// <summary>Codes of the display lie so much higher.</summary>
    private const int DisplayOffset = 8;

    private const uint ScanCodeToKey = 1;
    private const uint UseCoreKeyboard = 0x100;

    /// <summary>The letter of a letter key as it is printed; that of a US keyboard where the system doesn't tell or it is none of the Latin ones.</summary>
    public static char LetterOf(Key key)
    {
        var code = Places.IndexOf((char)key, StringComparison.Ordinal) + FirstCode;
        try
        {
            var letter = OperatingSystem.IsWindows() ? (char)(MapVirtualKey((uint)code, ScanCodeToKey) & 0xFFFF)
                : OperatingSystem.IsLinux() ? OfDisplay((byte)(code + DisplayOffset))
                : (char)key;
            return char.IsAsciiLetter(letter) ? char.ToUpperInvariant(letter) : (char)key;
        }
        catch (Exception error) when (error is DllNotFoundException or EntryPointNotFoundException)
        {
            return (char)key;
        }
    }

    private static unsafe char OfDisplay(byte code)
    {
        var display = XOpenDisplay(null);
        if (display == 0)
            return '\0';
        // Its first byte is the layout in use, where there are several.
        var state = stackalloc byte[64];
        _ = XkbGetState(display, UseCoreKeyboard, state);
        var letter = (char)XkbKeycodeToKeysym(display, code, state[0], 0);
        _ = XCloseDisplay(display);
        return letter;
    }

    [LibraryImport("libX11.so.6", StringMarshalling = StringMarshalling.Utf8)]
    private static partial nint XOpenDisplay(string? name);

    [LibraryImport("libX11.so.6")]
    private static partial int XCloseDisplay(nint display);

    [LibraryImport("libX11.so.6")]
    private static unsafe partial int XkbGetState(nint display, uint device, byte* state);

    [LibraryImport("libX11.so.6")]
    private static partial nuint XkbKeycodeToKeysym(nint display, byte code, int group, int level);

    [LibraryImport("user32.dll", EntryPoint = "MapVirtualKeyW")]
    private static partial uint MapVirtualKey(uint code, uint kind);
}
