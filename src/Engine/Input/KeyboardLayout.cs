using System.Runtime.InteropServices;

namespace Sixfold.Engine;

/// <summary>What the player's keyboard prints on its letter keys: the places W, A, S and D read Z, Q, S and D on a French one.</summary>
internal static partial class KeyboardLayout
{
    public const string UnitedStates = "ABCDEFGHIJKLMNOPQRSTUVWXYZ";

    private const string Places = "QWERTYUIOP    ASDFGHJKL     ZXCVBNM";

    /// <summary>The code of the first of these places, as the hardware counts.</summary>
    private const int FirstCode = 16;

    /// <summary>Codes of the display lie so much higher.</summary>
    private const int DisplayOffset = 8;

    private const uint ScanCodeToKey = 1;
    private const uint UseCoreKeyboard = 0x100;

    /// <summary>
    /// Writes what is printed on the keys A to Z, in this order; a US keyboard's letter where the system doesn't tell or it is none of the
    /// Latin ones.
    /// </summary>
    public static void Read(Span<char> letters)
    {
        UnitedStates.CopyTo(letters);
        try
        {
            if (OperatingSystem.IsWindows())
                ReadWindows(letters);
            else if (OperatingSystem.IsLinux())
                ReadDisplay(letters);
        }
        catch (Exception error) when (error is DllNotFoundException or EntryPointNotFoundException)
        {
            // The system doesn't tell its layout.
        }
    }

    private static void ReadWindows(Span<char> letters)
    {
        for (var i = 0; i < letters.Length; i++)
            Take((char)(MapVirtualKey((uint)CodeOf(i), ScanCodeToKey) & 0xFFFF), ref letters[i]);
    }

    private static unsafe void ReadDisplay(Span<char> letters)
    {
        var display = XOpenDisplay(null);
        if (display == 0)
            return;
        // Its first byte is the layout in use, where there are several.
        var state = stackalloc byte[64];
        _ = XkbGetState(display, UseCoreKeyboard, state);
        for (var i = 0; i < letters.Length; i++)
            Take((char)XkbKeycodeToKeysym(display, (byte)(CodeOf(i) + DisplayOffset), state[0], 0), ref letters[i]);
        _ = XCloseDisplay(display);
    }

    private static int CodeOf(int letter) => Places.IndexOf(UnitedStates[letter]) + FirstCode;

    private static void Take(char printed, ref char letter)
    {
        if (char.IsAsciiLetter(printed))
            letter = char.ToUpperInvariant(printed);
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
