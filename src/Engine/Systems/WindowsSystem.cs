using System.Numerics;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using System.Runtime.Versioning;
using System.Text;
using Microsoft.Win32;

namespace Sixfold.Engine;

[SupportedOSPlatform("windows")]
internal sealed unsafe partial class WindowsSystem : HostSystem
{
    private const uint LanguageNames = 8;
    private const uint ScanCodeToKey = 1, KeyToSign = 2;
    private const int ButtonsAreSwapped = 23;
    private const int TakenMessages = 3;
    private const nuint IsTaken = 1;
    private const uint Letter = 0x102, WheelTurn = 0x20A;
    private const uint OwnInputMethod = 0x10;
    private const uint Composed = 8, ChangeComposed = 21, Cancel = 4;
    private const float Notch = 120;

    /// <summary>Flags of a <see cref="KeyHelp"/>: it is on; its keys work, and ask first.</summary>
    private const uint IsHelping = 1, Offer = 4 | 8;

    /// <summary>The codes of the left, right and middle button.</summary>
    private static readonly int[] Buttons = [1, 2, 4];

    /// <summary>
    /// Sticky keys, offered after five presses of Shift, filter keys, after eight seconds of the right one, and toggle keys, after five of Num Lock:
    /// the number that asks how each is set, before the one that sets it, the size of the answer, and where the player's choice is stored.
    /// </summary>
    private static readonly (uint Question, uint Size, string Place)[] KeyHelps = [(58, 8, "StickyKeys"), (50, 24, "Keyboard Response"), (52, 8, "ToggleKeys")];

    private static readonly StringBuilder typed = new();
    private static float turned;

    private nint hook;
    private bool hasInputMethod = true;
    private bool hidesKeyHelp;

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

    /// <remarks>Of two graphics cards, a laptop takes the weak one, unless this library of the strong one's driver is there.</remarks>
    internal override void PrepareWindow()
    {
        NativeLibrary.TryLoad("nvapi64.dll", typeof(WindowsSystem).Assembly, DllImportSearchPath.System32, out _);
        AppDomain.CurrentDomain.ProcessExit += (_, _) => HideKeyHelp(false);
        AppDomain.CurrentDomain.UnhandledException += (_, _) => HideKeyHelp(false);
    }

    /// <remarks>
    /// What is set here ends with the player's session at the latest. As a game that was killed leaves it behind, his own choice is read from where it
    /// is stored.
    /// </remarks>
    internal override void HideKeyHelp(bool isHidden)
    {
        if (hidesKeyHelp == isHidden)
            return;
        hidesKeyHelp = isHidden;
        foreach (var (question, size, place) in KeyHelps)
        {
            var help = new KeyHelp { Size = size };
            if (SystemParametersInfo(question, size, &help, 0) == 0)
                continue;
            // Who uses one has no question to fear, and may want to end it by the same keys.
            var offer = isHidden && (help.Flags & IsHelping) == 0 ? 0 : ReadOffer(place);
            if ((help.Flags & Offer) == offer)
                continue;
            help.Flags = (help.Flags & ~Offer) | offer;
            _ = SystemParametersInfo(question + 1, size, &help, 0);
        }
    }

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

    /// <remarks>What the input method writes by itself comes only with the next frame, when the keys belong to somebody else.</remarks>
    internal override string TakeComposed()
    {
        var window = GetActiveWindow();
        var context = ImmGetContext(window);
        var text = new char[Math.Max(0, ImmGetCompositionString(context, Composed, null, 0)) / sizeof(char)];
        fixed (char* buffer = text)
            _ = ImmGetCompositionString(context, Composed, buffer, (uint)text.Length * sizeof(char));
        _ = ImmNotifyIME(context, ChangeComposed, Cancel, 0);
        _ = ImmReleaseContext(window, context);
        return new string(text);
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

    private static uint ReadOffer(string place) =>
        uint.TryParse(Registry.GetValue($@"HKEY_CURRENT_USER\Control Panel\Accessibility\{place}", "Flags", null) as string, out var flags) ? flags & Offer : Offer;

    [LibraryImport("kernel32.dll")]
    private static partial int GetUserPreferredUILanguages(uint flags, uint* count, char* names, uint* length);

    [LibraryImport("user32.dll")]
    private static partial nint GetActiveWindow();

    [LibraryImport("imm32.dll")]
    private static partial int ImmAssociateContextEx(nint window, nint context, uint flags);

    [LibraryImport("imm32.dll")]
    private static partial nint ImmGetContext(nint window);

    [LibraryImport("imm32.dll")]
    private static partial int ImmReleaseContext(nint window, nint context);

    [LibraryImport("imm32.dll", EntryPoint = "ImmGetCompositionStringW")]
    private static partial int ImmGetCompositionString(nint context, uint part, char* text, uint size);

    [LibraryImport("imm32.dll")]
    private static partial int ImmNotifyIME(nint context, uint action, uint step, uint value);

    [LibraryImport("user32.dll")]
    private static partial short GetAsyncKeyState(int key);

    [LibraryImport("user32.dll")]
    private static partial int GetSystemMetrics(int index);

    [LibraryImport("user32.dll", EntryPoint = "MapVirtualKeyW")]
    private static partial uint MapVirtualKey(uint code, uint kind);

    [LibraryImport("user32.dll", EntryPoint = "SystemParametersInfoW")]
    private static partial int SystemParametersInfo(uint action, uint size, KeyHelp* help, uint keeping);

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

    /// <summary>What all of them begin with, and room for the longest.</summary>
    [StructLayout(LayoutKind.Sequential, Size = 24)]
    private struct KeyHelp
    {
        public uint Size;
        public uint Flags;
    }
}
