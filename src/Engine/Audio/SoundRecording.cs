using System.Diagnostics;
using System.Text;

namespace Sixfold.Engine;

/// <summary>
/// Writes what would be heard of a world into a WAV file instead of sending it to the loudspeakers.
/// Samples are floating-point numbers: what is too loud for a loudspeaker is above 1 and not cut off.
/// </summary>
public sealed class SoundRecording : IDisposable
{
    private const int SampleRate = 44100;
    private const int HeaderLength = 44;
    private const int BytesPerSample = 2 * sizeof(float);

    private readonly World world;
    private readonly SoundTap tap;
    private readonly BinaryWriter file;
    private readonly Thread? clock;
    private float[] heard = new float[SampleRate / 10 * 2];
    private volatile bool isOver;
    private double due;
    private long written;

    /// <param name="world">The world whose sound is recorded.</param>
    /// <param name="path">The file.</param>
    /// <param name="isLive">Goes on by the clock, as loudspeakers do, however long a frame takes; else by <see cref="Step"/>.</param>
    public SoundRecording(World world, string path, bool isLive = false)
    {
        this.world = world;
        file = new BinaryWriter(File.Create(path));
        tap = new SoundTap(world, SampleRate);
        WriteHeader();
        if (!isLive)
            return;
        clock = new Thread(FollowClock) { Name = "Recording", IsBackground = true, Priority = ThreadPriority.AboveNormal };
        clock.Start();
    }

    /// <summary>Once after each frame, in step with the world's time.</summary>
    public void Step() => Write(world.Clock.UnscaledDelta);

    public void Dispose()
    {
        isOver = true;
        clock?.Join();
        file.Seek(0, SeekOrigin.Begin);
        WriteHeader();
        file.Dispose();
    }

    private void FollowClock()
    {
        for (var last = Stopwatch.GetTimestamp(); !isOver;)
        {
            Thread.Sleep(10);
            var now = Stopwatch.GetTimestamp();
            Write(Stopwatch.GetElapsedTime(last, now).TotalSeconds);
            last = now;
        }
    }

    private void Write(double seconds)
    {
        due += seconds * SampleRate;
        var count = (int)due;
        due -= count;
        if (heard.Length < count * 2)
            heard = new float[count * 2];
        tap.Read(heard.AsSpan(0, count * 2));
        foreach (var sample in heard.AsSpan(0, count * 2))
            file.Write(sample);
        written += count;
    }

    private void WriteHeader()
    {
        const short FloatingPoint = 3;
        var length = (int)Math.Min(written * BytesPerSample, int.MaxValue - HeaderLength);
        file.Write(Encoding.ASCII.GetBytes("RIFF"));
        file.Write(length + HeaderLength - 8);
        file.Write(Encoding.ASCII.GetBytes("WAVEfmt "));
        file.Write(16);
        file.Write(FloatingPoint);
        file.Write((short)2);
        file.Write(SampleRate);
        file.Write(SampleRate * BytesPerSample);
        file.Write((short)BytesPerSample);
        file.Write((short)(8 * sizeof(float)));
        file.Write(Encoding.ASCII.GetBytes("data"));
        file.Write(length);
    }
}
