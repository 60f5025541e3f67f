using System.Runtime.InteropServices;

namespace Sixfold.Engine;

internal sealed unsafe partial class WindowsSystem : HostSystem
{
    private const uint LanguageNames = 8;
    private const uint ScanCodeToKey = 1;
    private const int ButtonsAreSwapped = 23;

    /// <summary>The codes of the left, right and middle button.</summary>
    private static readonly int[] Buttons = [1, 2, 4];

    public override IReadOnlyList<string> ReadLanguages()
    {
        uint count, length = 0;
        if (GetUserPreferredUILanguages(LanguageNames, &count, null, &length) == 0)
            return [];
        var names = new char[length];
        fixed (char* buffer = names)
            return GetUserPreferredUILanguages(LanguageNames, &count, buffer, &length) == 0 ? [] : new string(names).Split('\0', StringSplitOptions.RemoveEmptyEntries);
    }

    public override bool ConnectConsole()
    {
        var hasOutput = WindowsMessages.IsOpen(WindowsMessages.StandardOutput);
        if (!hasOutput)
            Console.SetOut(new WindowsMessages());
        if (!WindowsMessages.IsOpen(WindowsMessages.StandardError))
            Console.SetError(new WindowsMessages());
        return hasOutput;
    }

    /// <summary>Of two graphics cards, a laptop takes the weak one, unless this library of the strong one's driver is there.</summary>
    internal override void PrepareWindow() =>
        NativeLibrary.TryLoad("nvapi64.dll", typeof(WindowsSystem).Assembly, DllImportSearchPath.System32, out _);

    internal override void ReadClicks(Span<bool> pressed)
    {
        var isSwapped = GetSystemMetrics(ButtonsAreSwapped) != 0;
        for (var i = 0; i < pressed.Length; i++)
        {
            var button = isSwapped && i < 2 ? 1 - i : i;
            // The lowest bit tells of a press since the last question.
            pressed[i] = (GetAsyncKeyState(Buttons[button]) & 1) != 0;
        }
    }

    private protected override void FindLetters(Span<char> letters)
    {
        for (var i = 0; i < letters.Length; i++)
            Take((char)(MapVirtualKey((uint)ScanCodes.Of(i), ScanCodeToKey) & 0xFFFF), ref letters[i]);
    }

    [LibraryImport("kernel32.dll")]
    private static partial int GetUserPreferredUILanguages(uint flags, uint* count, char* names, uint* length);

    [LibraryImport("user32.dll")]
    private static partial short GetAsyncKeyState(int key);

    [LibraryImport("user32.dll")]
    private static partial int GetSystemMetrics(int index);

    [LibraryImport("user32.dll", EntryPoint = "MapVirtualKeyW")]
    private static partial uint MapVirtualKey(uint code, uint kind);
}
