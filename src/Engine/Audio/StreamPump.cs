namespace Sixfold.Engine;

/// <summary>Feeds the queued voices, so that music and talk go on while the game is busy loading.</summary>
internal sealed class StreamPump : IDisposable
{
    private const int EveryMilliseconds = 12;

    private readonly Lock gate = new();
    private readonly List<Voice> voices = [];
    private readonly short[] block = new short[8192 * 2];
    private readonly AutoResetEvent wake = new(false);
    private readonly MixingClock? clock;
    private readonly Thread? thread;
    private volatile bool isOver;

    /// <param name="clock">Watched meanwhile; null for an owner who feeds the voices himself.</param>
    public StreamPump(MixingClock? clock)
    {
        this.clock = clock;
        if (clock is null)
            return;
        thread = new Thread(Run) { Name = "Long sounds", IsBackground = true, Priority = ThreadPriority.AboveNormal };
        thread.Start();
    }

    public void Add(Voice voice)
    {
        lock (gate)
            voices.Add(voice);
        wake.Set();
    }

    /// <summary>After this call the voice is left alone.</summary>
    public void Remove(Voice voice)
    {
        lock (gate)
            voices.Remove(voice);
    }

    public void Feed()
    {
        lock (gate)
            foreach (var voice in voices)
                voice.Feed(block);
    }

    public void Dispose()
    {
        isOver = true;
        wake.Set();
        thread?.Join();
        wake.Dispose();
    }

    private void Run()
    {
        while (!isOver)
        {
            try
            {
                Feed();
                clock!.Look();
            }
            catch (Exception error)
            {
                Log.Exception(error, "feeding long sounds");
            }
            bool isIdle;
            lock (gate)
                isIdle = voices.Count == 0;
            wake.WaitOne(isIdle ? Timeout.Infinite : EveryMilliseconds);
        }
    }
}
