using System.Diagnostics;
using Silk.NET.OpenAL;

namespace Sixfold.Engine;

/// <summary>Sees how punctually a device mixes. Looked at by one thread, asked and reset by another.</summary>
internal sealed unsafe class MixingClock
{
    // From the library's extension for the device's clock.
    private const int MixedTime = 0x1600, Refresh = 0x1008;

    /// <summary>Milliseconds after a start in which buffers are still being filled.</summary>
    private const double Settling = 1000;

    /// <summary>How far the clocks of sound card and processor may part.</summary>
    private const double Drift = 0.0005;

    /// <summary>As often in a row the device mixes nothing before it counts as stopped.</summary>
    private const int MostStill = 10;

    private readonly SoundDevice owner;
    private readonly Device* device;
    private readonly delegate* unmanaged[Cdecl]<Device*, int, int, long*, void> read;
    private double period;
    private double start;
    private double last;
    private double furthest;
    private float lateness;
    private long lastMixed;
    private int timesStill;
    private volatile bool isReset = true;

    public MixingClock(SoundDevice owner, Device* device)
    {
        this.owner = owner;
        this.device = device;
        read = (delegate* unmanaged[Cdecl]<Device*, int, int, long*, void>)owner.Find("alcGetInteger64vSOFT");
    }

    /// <summary>Nothing is mixed while the device rests.</summary>
    public bool IsResting { get; set; }

    private static double Now => Stopwatch.GetTimestamp() * 1000.0 / Stopwatch.Frequency;

    /// <summary>By how many milliseconds sound was mixed later than due at worst, since this was last asked.</summary>
    public float TakeLateness() => Interlocked.Exchange(ref lateness, 0);

    /// <summary>The device starts anew, or goes on.</summary>
    public void Reset() => isReset = true;

    /// <summary>
    /// Asked now and then: whether nothing is mixed any more, though it should be. PipeWire's devices never tell that its server has ended, and stay
    /// silent when the next one begins.
    /// </summary>
    public bool HasStopped()
    {
        if (read is null || IsResting)
            return false;
        var mixed = 0L;
        read(device, MixedTime, 1, &mixed);
        timesStill = mixed == lastMixed ? timesStill + 1 : 0;
        lastMixed = mixed;
        return timesStill >= MostStill;
    }

    public void Look()
    {
        if (read is null || IsResting)
            return;
        var before = Now;
        if (isReset)
        {
            (isReset, start, furthest, last) = (false, before, double.MinValue, before);
            period = 1000.0 / Math.Max(1, owner.Read(Refresh));
            return;
        }
        var mixed = 0L;
        read(device, MixedTime, 1, &mixed);
        var now = Now;
        // Whoever was held up himself can't tell.
        if (now - before > 1 || now - start < Settling)
            return;
        var ahead = mixed / 1e6 - now;
        furthest = Math.Max(ahead, furthest - (now - last) * Drift);
        last = now;
        var late = (float)(furthest - ahead - period);
        if (late > lateness)
            Interlocked.Exchange(ref lateness, late);
    }
}
