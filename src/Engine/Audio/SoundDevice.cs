using Silk.NET.OpenAL;

namespace Sixfold.Engine;

/// <summary>An open way to loudspeakers, with its voices. Used by the world's thread; long sounds are fed by one of its own.</summary>
internal sealed unsafe class SoundDevice : IDisposable
{
    /// <summary>So many sounds are heard at once.</summary>
    public const int VoiceCount = 32;

    private const int Connected = 0x313;

    /// <summary>Several shots at once are turned down together instead of being cut off.</summary>
    private const int OutputLimiter = 0x199A;

    // How the library places sounds: between two loudspeakers, and not for headphones or a ring of loudspeakers.
    private const int OutputMode = 0x19AC, Stereo = 0x1501, PlainStereo = 0x19AE;

    private readonly Device* device;
    private readonly bool isDriven;
    private Context* context;
    private Voice[] voices = [];
    private int nextVoice;

    /// <param name="device">Open already.</param>
    /// <param name="attributes">For the context, ended by 0; null for the usual ones.</param>
    /// <param name="isDriven">The owner fetches the samples itself, and feeds the long sounds before.</param>
    public SoundDevice(ALContext contexts, Device* device, int* attributes = null, bool isDriven = false)
    {
        Contexts = contexts;
        this.device = device;
        this.isDriven = isDriven;
        Al = SoundLibrary.Al!;
        context = contexts.CreateContext(device, attributes);
        if (context is not null)
            return;
        // Nobody else will, and each look for a device would leave one behind.
        contexts.CloseDevice(device);
        throw new InvalidOperationException("The sound device gives no context.");
    }

    public ALContext Contexts { get; }

    public AL Al { get; }

    public StreamPump Pump { get; private set; } = null!;

    /// <summary>Only the difference between left and right tells where a sound is.</summary>
    public bool HasTwoSides { get; private set; }

    /// <summary>Null when the owner sets the pace.</summary>
    public MixingClock? Clock { get; private set; }

    /// <summary>Null where the library has none.</summary>
    public RoomEffects? Effects { get; private set; }

    public bool IsOpen => context is not null;

    public bool IsConnected
    {
        get
        {
            if (!IsOpen)
                return false;
            return Read(Connected) != 0;
        }
    }

    /// <summary>The system's preferred device; null when there is none. Can take a while.</summary>
    public static SoundDevice? Open()
    {
        SoundCardErrors.Silence();
        if (SoundLibrary.Contexts is not { } contexts)
            return null;
        var device = contexts.OpenDevice("");
        if (device is null)
            return null;
        var attributes = stackalloc int[] { OutputLimiter, 1, 0 };
        return new SoundDevice(contexts, device, attributes);
    }

    /// <summary>Makes its voices. From here on it is the device that all calls go to.</summary>
    public void Start()
    {
        Contexts.MakeContextCurrent(context);
        Al.DistanceModel(DistanceModel.None);
        HasTwoSides = Read(OutputMode) is Stereo or PlainStereo;
        Clock = isDriven ? null : new MixingClock(this, device);
        Pump = new StreamPump(Clock);
        Effects = RoomEffects.Open(this);
        voices = new Voice[VoiceCount];
        for (var i = 0; i < VoiceCount; i++)
            voices[i] = new Voice(this);
    }

    /// <summary>A free voice; if need be one that is just ringing out.</summary>
    public Voice TakeVoice()
    {
        Voice? ringing = null;
        for (var i = 0; i < VoiceCount; i++)
        {
            var voice = voices[nextVoice = (nextVoice + 1) % VoiceCount];
            if (voice.Sound is not null)
                continue;
            if (!voice.IsRinging)
                return voice;
            ringing ??= voice;
        }
        return ringing ?? throw new InvalidOperationException("More sounds than voices.");
    }

    /// <summary>The changes up to <see cref="EndChanges"/> are heard together.</summary>
    public void BeginChanges() => Contexts.SuspendContext(context);

    public void EndChanges() => Contexts.ProcessContext(context);

    public void Pause(bool isPaused)
    {
        var call = (delegate* unmanaged[Cdecl]<Device*, void>)Find(isPaused ? "alcDevicePauseSOFT" : "alcDeviceResumeSOFT");
        if (call is not null)
            call(device);
        Clock?.IsResting = isPaused;
        Clock?.Reset();
    }

    /// <summary>Takes over what the system asks of sound by now. What plays goes on.</summary>
    public void Restart()
    {
        var call = (delegate* unmanaged[Cdecl]<Device*, int*, byte>)Find("alcResetDeviceSOFT");
        var attributes = stackalloc int[] { OutputLimiter, 1, 0 };
        if (call is not null)
            call(device, attributes);
        HasTwoSides = Read(OutputMode) is Stereo or PlainStereo;
        Clock?.Reset();
    }

    /// <summary>One of the device's properties.</summary>
    public int Read(int property)
    {
        var value = 0;
        Contexts.GetContextProperty(device, (GetContextInteger)property, 1, &value);
        return value;
    }

    /// <summary>A function of the library that isn't part of every one; null when it lacks it.</summary>
    public void* Find(string function) => Contexts.GetProcAddress(device, function);

    /// <summary>The device's copy of a short sound, made when first needed.</summary>
    public uint BufferOf(ClipSamples samples)
    {
        if (samples.BufferOwner == this)
            return samples.Buffer;
        samples.Buffer = Al.GenBuffer();
        samples.BufferOwner = this;
        fixed (short* data = samples.All)
            Al.BufferData(samples.Buffer, Voice.FormatOf(samples.Channels), data, samples.All.Length * sizeof(short), samples.Rate);
        return samples.Buffer;
    }

    public void Forget(ClipSamples samples)
    {
        if (context is null)
            return;
        foreach (var voice in voices)
            voice.Drop(samples);
        Al.DeleteBuffer(samples.Buffer);
        samples.BufferOwner = null;
    }

    public void Dispose()
    {
        if (context is null)
            return;
        Pump?.Dispose();
        foreach (var voice in voices)
            voice.End();
        // With the device go its sources and buffers; a clip notices by its owner.
        if (Contexts.GetCurrentContext() == context)
            Contexts.MakeContextCurrent(null);
        Contexts.DestroyContext(context);
        Contexts.CloseDevice(device);
        context = null;
    }
}
