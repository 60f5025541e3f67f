using Sixfold.Engine;
using Sixfold.Game.Services;
using Sixfold.Online.Voice;

namespace Sixfold.Game.Social;

/// <summary>Sends what the microphone hears, in a thread of its own. The microphone is open only while the player is to be heard.</summary>
internal sealed class VoiceRecorder : IDisposable
{
    private const int Pace = 10;

    /// <summary>Milliseconds until a microphone that is missing, or was pulled out, is looked for again.</summary>
    private const int Patience = 2000;

    private readonly VoiceClient client;
    private readonly AutoResetEvent wake = new(false);
    private readonly Thread thread;
    private volatile IMicrophoneAccess? access;
    private volatile bool isTransmitting;
    private volatile bool isOver;

    public VoiceRecorder(VoiceClient client)
    {
        this.client = client;
        thread = new Thread(Record) { Name = "Microphone", IsBackground = true, Priority = ThreadPriority.AboveNormal };
        thread.Start();
    }

    /// <param name="isOn">Whether the player is to be heard.</param>
    /// <param name="microphone">Used from the next time on that the microphone is opened.</param>
    public void Transmit(bool isOn, IMicrophoneAccess microphone)
    {
        access = microphone;
        client.IsTransmitting = isTransmitting = isOn;
        wake.Set();
    }

    public void Dispose()
    {
        isOver = true;
        wake.Set();
        thread.Join();
        wake.Dispose();
    }

    private void Record()
    {
        while (!isOver)
        {
            if (!isTransmitting)
            {
                wake.WaitOne();
                continue;
            }
            try
            {
                RecordOne();
            }
            catch (Exception error)
            {
                Log.Exception(error, "recording the player's voice");
            }
            if (isTransmitting)
                wake.WaitOne(Patience);
        }
    }

    /// <summary>Records until the player is to be silent, or the microphone is gone.</summary>
    private void RecordOne()
    {
        var heard = new short[VoiceClient.SampleRate / 10];
        if (access?.Open(VoiceClient.SampleRate) is not { } microphone)
            return;
        try
        {
            while (microphone.IsRecording && isTransmitting && !isOver)
            {
                if (microphone.Read(heard) is > 0 and var count)
                    client.PushMicrophone(heard.AsSpan(0, count));
                else
                    Thread.Sleep(Pace);
            }
        }
        finally
        {
            // When the system's sound service has ended, closing what it had open can wait for ever.
            if (microphone.IsRecording)
                microphone.Dispose();
            else
                _ = Task.Run(microphone.Dispose);
        }
    }
}
