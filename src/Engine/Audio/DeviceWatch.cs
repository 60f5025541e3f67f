using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Silk.NET.OpenAL;

namespace Sixfold.Engine;

/// <summary>
/// Keeps a sound device open. Opening can take long, so another thread does it; a device that is lost, or no longer the
/// one the system prefers, is replaced, and without any the watch looks again from time to time.
/// </summary>
internal sealed unsafe class DeviceWatch : IDisposable
{
    private const double CheckEvery = 0.5;
    private const double FirstRetry = 4;
    private const double LongestRetry = 60;

    // From the library's list of system events.
    private const int PlaybackDevice = 0x19D4;
    private const int DefaultChanged = 0x19D6;
    private const int DeviceAdded = 0x19D7;

    private static volatile int defaultChanges;
    private static volatile int additions;
    private static bool listens;

    private readonly Func<SoundDevice?> open;
    private readonly bool inBackground;
    private Task<SoundDevice?>? opening;
    private double nextLook;
    private double retry = FirstRetry;
    private int seenChanges;
    private int seenAdditions;

    public DeviceWatch(Func<SoundDevice?> open, bool inBackground = true)
    {
        (this.open, this.inBackground) = (open, inBackground);
        BeginOpening();
    }

    /// <summary>Null while there is none.</summary>
    public SoundDevice? Device { get; private set; }

    public void Update(double now)
    {
        if (opening is { IsCompleted: true })
            Adopt(now);
        if (opening is not null || (now < nextLook && seenChanges == defaultChanges && seenAdditions == additions))
            return;

        nextLook = now + CheckEvery;
        var isWanted = Device is { IsConnected: true } && Device.Clock?.HasStopped() != true && seenChanges == defaultChanges;
        (seenChanges, seenAdditions) = (defaultChanges, additions);
        if (isWanted)
            return;
        if (Device is not null)
            Log.Info("The sound device is gone or another is preferred. Looking for it.");
        Device?.Dispose();
        Device = null;
        BeginOpening();
    }

    public void Dispose()
    {
        try
        {
            opening?.Wait(TimeSpan.FromSeconds(2));
            if (opening is { IsCompletedSuccessfully: true })
                opening.Result?.Dispose();
        }
        catch (AggregateException)
        {
            // What could not be opened needs no closing.
        }
        opening = null;
        Device?.Dispose();
        Device = null;
    }

    private void BeginOpening()
    {
        opening = new Task<SoundDevice?>(open);
        if (inBackground)
            opening.Start(TaskScheduler.Default);
        else
            opening.RunSynchronously();
    }

    private void Adopt(double now)
    {
        var found = opening!;
        opening = null;
        if (found.IsFaulted)
            Log.Exception(found.Exception!.InnerException!, "opening the sound device");
        if (!found.IsCompletedSuccessfully || found.Result is not { } opened)
        {
            nextLook = now + retry;
            retry = Math.Min(retry * 2, LongestRetry);
            return;
        }
        nextLook = now + CheckEvery;
        retry = FirstRetry;
        Listen(opened.Contexts);
        opened.Start();
        // Not before: a recording reads from a thread of its own.
        Device = opened;
    }

    private static void Listen(ALContext contexts)
    {
        if (listens)
            return;
        listens = true;
        var control = (delegate* unmanaged[Cdecl]<int, int*, byte, byte>)contexts.GetProcAddress(null, "alcEventControlSOFT");
        var callback = (delegate* unmanaged[Cdecl]<delegate* unmanaged[Cdecl]<int, int, void*, int, byte*, void*, void>, void*, void>)
            contexts.GetProcAddress(null, "alcEventCallbackSOFT");
        if (control is null || callback is null)
            return;
        callback(&OnSystemEvent, null);
        var kinds = stackalloc int[] { DefaultChanged, DeviceAdded };
        control(2, kinds, 1);
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static void OnSystemEvent(int kind, int deviceKind, void* device, int length, byte* message, void* user)
    {
        if (deviceKind != PlaybackDevice)
            return;
        if (kind == DefaultChanged)
            Interlocked.Increment(ref defaultChanges);
        else
            Interlocked.Increment(ref additions);
    }
}
