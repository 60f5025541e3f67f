using System.Numerics;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using System.Text;

namespace Sixfold.Engine;

internal sealed unsafe partial class WindowsSystem : HostSystem
{
    private const uint LanguageNames = 8;
    private const uint ScanCodeToKey = 1, KeyToSign = 2;
    private const int ButtonsAreSwapped = 23;
    private const int TakenMessages = 3;
    private const nuint IsTaken = 1;
    private const uint Letter = 0x102, WheelTurn = 0x20A;
    private const uint OwnInputMethod = 0x10;
    private const float Notch = 120;

    /// <summary>The codes of the left, right and middle button.</summary>
    private static readonly int[] Buttons = [1, 2, 4];

    private static readonly StringBuilder typed = new();
    private static float turned;

    private nint hook;
    private bool hasInputMethod = true;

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

    /// <remarks>An input method that is on would keep W, A, S and D for itself, and the fighter would stand still.</remarks>
    internal override void ReadWriting(InputSnapshot into, bool isWriting)
    {
        if (hasInputMethod != isWriting && ImmAssociateContextEx(GetActiveWindow(), 0, isWriting ? OwnInputMethod : 0) != 0)
            hasInputMethod = isWriting;
        // The window tells of 16 letters in a frame at most, and an input method gives whole sentences.
        if (typed.Length > into.Typed.Length)
            into.Typed.Clear().Append(typed);
        typed.Clear();
    }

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

    internal override Vector2 ReadWheel(Vector2 last)
    {
        if (hook == 0)
            hook = SetWindowsHookEx(TakenMessages, &OnMessage, 0, GetCurrentThreadId());
        var all = new Vector2(0, turned);
        turned = 0;
        return Farther(last, all);
    }

    /// <summary>Sees each message that the window takes from its queue, on the window's own thread.</summary>
    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvStdcall)])]
    private static nint OnMessage(int code, nuint isTaken, Message* message)
    {
        if (code >= 0 && isTaken == IsTaken && message->Kind == WheelTurn)
            turned += (short)(message->Detail >> 16) / Notch;
        else if (code >= 0 && isTaken == IsTaken && message->Kind == Letter && !char.IsControl((char)message->Detail))
            typed.Append((char)message->Detail);
        return CallNextHookEx(0, code, isTaken, message);
    }

    private protected override void FindLetters(Span<char> letters)
    {
        for (var i = 0; i < letters.Length; i++)
        {
            var key = MapVirtualKey((uint)ScanCodes.Of((Key)UnitedStatesLetters[i]), ScanCodeToKey);
            // Letters are their own numbers.
            Take((char)((key > 'Z' ? MapVirtualKey(key, KeyToSign) : key) & 0xFFFF), ref letters[i]);
        }
    }

    [LibraryImport("kernel32.dll")]
    private static partial int GetUserPreferredUILanguages(uint flags, uint* count, char* names, uint* length);

    [LibraryImport("user32.dll")]
    private static partial nint GetActiveWindow();

    [LibraryImport("imm32.dll")]
    private static partial int ImmAssociateContextEx(nint window, nint context, uint flags);

    [LibraryImport("user32.dll")]
    private static partial short GetAsyncKeyState(int key);

    [LibraryImport("user32.dll")]
    private static partial int GetSystemMetrics(int index);

    [LibraryImport("user32.dll", EntryPoint = "MapVirtualKeyW")]
    private static partial uint MapVirtualKey(uint code, uint kind);

    [LibraryImport("kernel32.dll")]
    private static partial uint GetCurrentThreadId();

    [LibraryImport("user32.dll", EntryPoint = "SetWindowsHookExW")]
    private static partial nint SetWindowsHookEx(
        int kind, delegate* unmanaged[Stdcall]<int, nuint, Message*, nint> listener, nint library, uint thread);

    [LibraryImport("user32.dll")]
    private static partial nint CallNextHookEx(nint hook, int code, nuint isTaken, Message* message);

    /// <summary>Its first fields, all that is read.</summary>
    [StructLayout(LayoutKind.Sequential)]
    private struct Message
    {
        public nint Window;
        public uint Kind;
        public nuint Detail;
    }
}
