using System.Runtime.InteropServices;
using System.Text;

namespace Sixfold.Engine;

/// <summary>
/// Shows each line that is written to it: in the console that the program was started from, else in a message box. It keeps no console, as
/// closing one ends all its programs, and text that is marked there halts those that write.
/// </summary>
internal sealed partial class WindowsMessages : TextWriter
{
    public const int StandardOutput = -11, StandardError = -12;

    private const int Unknown = 0, Device = 2;
    private const int ParentProcess = -1;
    private const uint InFront = 0x10000;

    public override Encoding Encoding => Encoding.Unicode;

    /// <summary>Whether what is written there arrives in a file, another program or a console of this one.</summary>
    public static bool IsOpen(int standardHandle) => GetFileType(GetStdHandle(standardHandle)) switch
    {
        Unknown => false,
        // It may be the console of whoever started this program.
        Device => GetConsoleWindow() != 0,
        _ => true,
    };

    public override void WriteLine(string? text)
    {
        if (AttachConsole(ParentProcess) == 0)
        {
            _ = MessageBox(0, text ?? "", "Sixfold", InFront);
            return;
        }
        // The console's own prompt stands there already, as it doesn't wait for a program with a window.
        var lines = $"\r\n{text?.ReplaceLineEndings("\r\n")}\r\n";
        _ = WriteConsole(GetStdHandle(StandardOutput), lines, lines.Length, out _, 0);
        _ = FreeConsole();
    }

    [LibraryImport("kernel32.dll")]
    private static partial nint GetStdHandle(int which);

    [LibraryImport("kernel32.dll")]
    private static partial int GetFileType(nint handle);

    [LibraryImport("kernel32.dll")]
    private static partial nint GetConsoleWindow();

    [LibraryImport("kernel32.dll")]
    private static partial int AttachConsole(int process);

    [LibraryImport("kernel32.dll")]
    private static partial int FreeConsole();

    [LibraryImport("kernel32.dll", EntryPoint = "WriteConsoleW", StringMarshalling = StringMarshalling.Utf16)]
    private static partial int WriteConsole(nint console, string text, int length, out int written, nint reserved);

    [LibraryImport("user32.dll", EntryPoint = "MessageBoxW", StringMarshalling = StringMarshalling.Utf16)]
    private static partial int MessageBox(nint window, string text, string title, uint kind);
}
