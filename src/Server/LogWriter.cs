using System.Threading.Channels;

namespace Sixfold.Server;

/// <summary>
/// Writes lines with their time in a thread of its own, so that logging never waits for a halted terminal or fails with a closed one. Lines that
/// can't be written are lost.
/// </summary>
internal sealed class LogWriter : IDisposable
{
    private const int MostWaitingLines = 1000;

    /// <summary>How long the end of the program waits for the last lines to be written.</summary>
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
