using Silk.NET.OpenAL;

namespace Sixfold.Engine;

/// <summary>
/// Returns a world's sound as samples instead of sending it to the loudspeakers, to record or examine it on machines without any. The
/// caller sets the pace, up to what the world was stepped. Only one world of a process is heard at a time.
/// </summary>
public sealed unsafe class SoundTap
{
    private readonly ALContext contexts = SoundLibrary.Contexts ?? throw new InvalidOperationException("There is no sound library.");
    private readonly delegate* unmanaged[Cdecl]<Device*, void*, int, void> render;
    private readonly DeviceWatch watch;
    private readonly int sampleRate;
    private Device* device;

    public SoundTap(World world, int sampleRate = 44100)
    {
        this.sampleRate = sampleRate;
        render = (delegate* unmanaged[Cdecl]<Device*, void*, int, void>)contexts.GetProcAddress(null, "alcRenderSamplesSOFT");
        watch = new DeviceWatch(Open, inBackground: false);
        world.Module<AudioModule>().Use(watch);
    }

    /// <summary>False is a device pulled out while sounds play; the world looks for it from time to time.</summary>
    public bool IsPlugged
    {
        get;
        set
        {
            field = value;
            if (!value)
                watch.Device?.Dispose();
        }
    } = true;

    /// <summary>The next samples, left and right in turn, 1 being full strength; silence without a device.</summary>
    public void Read(Span<float> stereo)
    {
        if (watch.Device is not { IsOpen: true } opened)
        {
            stereo.Clear();
            return;
        }
        // Long sounds hold no more than some hundredths of a second.
        for (var piece = sampleRate / 100 * 2; !stereo.IsEmpty; stereo = stereo[piece..])
        {
            piece = Math.Min(piece, stereo.Length);
            opened.Pump.Feed();
            fixed (float* target = stereo)
                render(device, target, piece / 2);
        }
    }

    private SoundDevice? Open()
    {
        if (!IsPlugged)
            return null;
        device = ((delegate* unmanaged[Cdecl]<byte*, Device*>)contexts.GetProcAddress(null, "alcLoopbackOpenDeviceSOFT"))(null);
        // Stereo, floating point, the rate, no headphone simulation, no limiter.
        var attributes = stackalloc int[] { 0x1990, 0x1501, 0x1991, 0x1406, 0x1007, sampleRate, 0x1992, 0, 0x199A, 0, 0 };
        return new SoundDevice(contexts, device, attributes, isDriven: true);
    }
}
