namespace Sixfold.Server.Tests;

public sealed class LogWriterTests
{
    [Fact]
    public void Who_logs_neither_fails_nor_waits_while_nothing_can_be_written()
    {
        using var output = new Terminal();
        using (var log = new LogWriter(output))
        {
            log.Add("lost");
            Assert.True(output.HasBegun.Wait(5000));
            for (var i = 0; i < 100_000; i++)
                log.Add("waits or is lost");
            output.GoesOn.Set();
        }

        Assert.InRange(output.Lines, 100, 10_000);
    }

    /// <summary>Stands still at first, and then fails once.</summary>
    private sealed class Terminal : StringWriter
    {
        public ManualResetEventSlim HasBegun { get; } = new();

        public ManualResetEventSlim GoesOn { get; } = new();

        public int Lines { get; private set; }

        public override void WriteLine(string? value)
        {
            if (!HasBegun.IsSet)
            {
                HasBegun.Set();
                GoesOn.Wait();
                throw new IOException("No space left on device");
            }

            Lines++;
        }
    }
}
