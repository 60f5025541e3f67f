using System.Threading.Channels;

namespace Sixfold.Server;

/// <summary>
/// Writes lines with their time from a thread of its own, so that nobody who logs waits for a terminal that was halted, or fails with one that is gone. Lines
/// that can't be written are lost.
/// </summary>
internal sealed class LogWriter : IDisposable
{
    private const int MostWaitingLines = 1000;

    /// <summary>For what was logged last, when the program ends.</summary>
    private static readonly TimeSpan PatienceAtEnd = TimeSpan.FromSeconds(1);

    private readonly Channel<string> lines = Channel.CreateBounded<string>(MostWaitingLines);
    private readonly TextWriter output;
    private readonly Thread thread;

    public LogWriter(TextWriter output)
    {
        this.output = output;
        thread = new Thread(Write) { IsBackground = true, Name = "Log" };
        thread.Start();
    }

    public void Add(string line) => lines.Writer.TryWrite($"{DateTime.Now:yyyy-MM-dd HH:mm:ss} {line}");

    public void Dispose()
    {
        lines.Writer.TryComplete();
        thread.Join(PatienceAtEnd);
    }

    private void Write()
    {
        foreach (var line in lines.Reader.ReadAllAsync().ToBlockingEnumerable())
        {
            try
            {
                output.WriteLine(line);
            }
            catch (IOException)
            {
            }
        }
    }
}
