using System.Numerics;
using System.Runtime.InteropServices;

namespace Sixfold.Engine;

internal sealed unsafe partial class MacSystem : HostSystem
{
    private const string Foundation = "/System/Library/Frameworks/CoreFoundation.framework/CoreFoundation";
    private const string Graphics = "/System/Library/Frameworks/CoreGraphics.framework/CoreGraphics";
    private const string Carbon = "/System/Library/Frameworks/Carbon.framework/Carbon";
    private const string Objects = "/usr/lib/libobjc.dylib";

    private const uint Utf8 = 0x0800_0100;
    private const int SessionState = 0;
    private const ushort KeyDisplay = 3;
    private const uint NoDeadKeys = 1;
    private const uint WheelTurn = 22;

    /// <summary>Neither Dock nor menu bar; the one can't be hidden without the other.</summary>
    private const nuint NoBars = 0b1010;

    /// <summary>The places of the keys of <see cref="HostSystem.UnitedStatesLetters"/> as a Mac counts them.</summary>
    private static readonly ushort[] Codes = [0, 11, 8, 2, 14, 3, 5, 4, 34, 38, 40, 37, 46, 45, 31, 35, 12, 15, 1, 17, 32, 9, 13, 7, 16, 6, 41, 39, 43, 47, 44];

    /// <summary>The kinds of event by which the left, right and middle button go down.</summary>
    private static readonly uint[] Presses = [1, 3, 25];

    /// <summary>How often each button went down since the system's start.</summary>
    private readonly uint[] counts = new uint[Presses.Length];

    private uint turns;

    public override IReadOnlyList<string> ReadLanguages()
    {
        var languages = new List<string>();
        var list = CFLocaleCopyPreferredLanguages();
        var text = stackalloc byte[64];
        for (nint i = 0; i < CFArrayGetCount(list); i++)
            if (CFStringGetCString(CFArrayGetValueAtIndex(list, i), text, 64, Utf8) != 0)
                languages.Add(Marshal.PtrToStringUTF8((nint)text)!);
        CFRelease(list);
        return languages;
    }

    internal override void HideBars(bool areHidden)
    {
        var program = Send(GetClass("NSApplication"), GetSelector("sharedApplication"));
        Send(program, GetSelector("setPresentationOptions:"), areHidden ? NoBars : 0);
    }

    internal override void ReadClicks(Span<bool> pressed)
    {
        for (var i = 0; i < pressed.Length; i++)
        {
            var count = CGEventSourceCounterForEventType(SessionState, Presses[i]);
            pressed[i] = count != counts[i];
            counts[i] = count;
        }
    }

    /// <summary>The system counts the turns without their lengths. Those within a frame are much alike.</summary>
    internal override Vector2 ReadWheel(Vector2 last)
    {
        var count = CGEventSourceCounterForEventType(SessionState, WheelTurn);
        var all = last * (count - turns);
        turns = count;
        return Farther(last, all);
    }

    private protected override void FindLetters(Span<char> letters)
    {
        var source = TISCopyCurrentKeyboardLayoutInputSource();
        var property = *(nint*)NativeLibrary.GetExport(NativeLibrary.Load(Carbon), "kTISPropertyUnicodeKeyLayoutData");
        if (source != 0 && TISGetInputSourceProperty(source, property) is not 0 and var layout)
        {
            for (var i = 0; i < letters.Length; i++)
            {
                uint deadKeys = 0;
                nuint length;
                char printed;
                if (UCKeyTranslate(CFDataGetBytePtr(layout), Codes[i], KeyDisplay, 0, LMGetKbdType(), NoDeadKeys, &deadKeys, 1, &length, &printed) == 0 && length == 1)
                    Take(printed, ref letters[i]);
            }
        }
        if (source != 0)
            CFRelease(source);
    }

    [LibraryImport(Foundation)]
    private static partial nint CFLocaleCopyPreferredLanguages();

    [LibraryImport(Foundation)]
    private static partial nint CFArrayGetCount(nint list);

    [LibraryImport(Foundation)]
    private static partial nint CFArrayGetValueAtIndex(nint list, nint index);

    [LibraryImport(Foundation)]
    private static partial byte CFStringGetCString(nint text, byte* into, nint size, uint encoding);

    [LibraryImport(Foundation)]
    private static partial nint CFDataGetBytePtr(nint data);

    [LibraryImport(Foundation)]
    private static partial void CFRelease(nint thing);

    [LibraryImport(Graphics)]
    private static partial uint CGEventSourceCounterForEventType(int state, uint kind);

    [LibraryImport(Carbon)]
    private static partial nint TISCopyCurrentKeyboardLayoutInputSource();

    [LibraryImport(Carbon)]
    private static partial nint TISGetInputSourceProperty(nint source, nint property);

    [LibraryImport(Carbon)]
    private static partial byte LMGetKbdType();

    [LibraryImport(Carbon)]
    private static partial int UCKeyTranslate(
        nint layout, ushort key, ushort action, uint modifiers, uint keyboard, uint options, uint* deadKeys, nuint room, nuint* length, char* text);

    [LibraryImport(Objects, EntryPoint = "objc_getClass", StringMarshalling = StringMarshalling.Utf8)]
    private static partial nint GetClass(string name);

    [LibraryImport(Objects, EntryPoint = "sel_registerName", StringMarshalling = StringMarshalling.Utf8)]
    private static partial nint GetSelector(string name);

    [LibraryImport(Objects, EntryPoint = "objc_msgSend")]
    private static partial nint Send(nint receiver, nint selector);

    [LibraryImport(Objects, EntryPoint = "objc_msgSend")]
    private static partial void Send(nint receiver, nint selector, nuint value);
}
