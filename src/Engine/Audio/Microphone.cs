using Silk.NET.OpenAL;

namespace Sixfold.Engine;

/// <summary>Records from the system's preferred microphone, mono, 16 bits.</summary>
public sealed unsafe class Microphone : IMicrophone
{
    private const int Connected = 0x313;
    private const int SamplesReady = 0x312;

    private readonly ALContext contexts;
    private Device* device;

    private Microphone(ALContext contexts, Device* device, int sampleRate)
    {
        this.contexts = contexts;
        this.device = device;
        SampleRate = sampleRate;
    }

    /// <summary>Samples a second.</summary>
    public int SampleRate { get; }

    public bool IsRecording
    {
        get
        {
            if (device is null)
                return false;
            var value = 0;
            contexts.GetContextProperty(device, (GetContextInteger)Connected, 1, &value);
            return value != 0;
        }
    }

    /// <summary>Starts recording; null when there is no microphone or the program may not use it.</summary>
    public static Microphone? Open(int sampleRate = 48000)
    {
        if (SoundLibrary.Contexts is not { } contexts)
            return null;
        var open = (delegate* unmanaged[Cdecl]<byte*, uint, int, int, Device*>)contexts.GetProcAddress(null, "alcCaptureOpenDevice");
        var start = (delegate* unmanaged[Cdecl]<Device*, void>)contexts.GetProcAddress(null, "alcCaptureStart");
        var device = open is null || start is null ? null : open(null, (uint)sampleRate, (int)BufferFormat.Mono16, sampleRate / 2);
        if (device is null)
            return null;
        start(device);
        return new Microphone(contexts, device, sampleRate);
    }

    /// <inheritdoc/>
    /// <remarks>Half a second is kept.</remarks>
    public int Read(Span<short> into)
    {
        if (device is null || into.IsEmpty)
            return 0;
        var ready = 0;
        contexts.GetContextProperty(device, (GetContextInteger)SamplesReady, 1, &ready);
        ready = Math.Min(ready, into.Length);
        if (ready > 0)
            fixed (short* target = into)
                ((delegate* unmanaged[Cdecl]<Device*, void*, int, void>)contexts.GetProcAddress(null, "alcCaptureSamples"))(device, target, ready);
        return ready;
    }

    public void Dispose()
    {
        if (device is null)
            return;
        ((delegate* unmanaged[Cdecl]<Device*, byte>)contexts.GetProcAddress(null, "alcCaptureCloseDevice"))(device);
        device = null;
    }
}
