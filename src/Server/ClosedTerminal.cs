using System.Runtime.InteropServices;

namespace Sixfold.Server;

/// <summary>Lets a program end in peace when the terminal that it was started from is closed.</summary>
internal static class ClosedTerminal
{
    /// <summary>Windows ends the program once the signal is answered, and after five seconds at the latest.</summary>
    private static readonly TimeSpan Patience = TimeSpan.FromSeconds(5);

    /// <param name="stop">Asks the program to end, which takes its time elsewhere. It may be called twice: by the terminal and by its shell.</param>
    public static PosixSignalRegistration Watch(Action stop) => PosixSignalRegistration.Create(PosixSignal.SIGHUP, signal =>
    {
        signal.Cancel = true;
        stop();
        Thread.Sleep(Patience);
    });
}
