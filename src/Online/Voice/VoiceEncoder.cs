using System.Buffers.Binary;
using Concentus;
using Concentus.Enums;

namespace Sixfold.Online.Voice;

/// <summary>Turns what the microphone hears into packets, makes all voices about as loud, and keeps silence off the network.</summary>
/// <param name="send">Takes each packet, its number and its sound, on the thread that pushes.</param>
internal sealed class VoiceEncoder(Action<ReadOnlySpan<byte>> send)
{
    /// <summary>Mean loudness, of 1, to which voices are brought, and of the loudest moment. Soft voices are multiplied with so much at most.</summary>
    private const float WantedLevel = 0.1f, LoudestLevel = 0.13f, MostGain = 8;

    /// <summary>Samples over which a frame takes its own loudness: a sudden step would click.</summary>
    private const float Slope = 240;

    /// <summary>Packets that still leave after the last loud one, so that words keep their ends.</summary>
    private const int Tail = 20;

    /// <summary>
    /// Many words begin softly, so the first loud packet takes those before it along. Nobody hears it later for that: listeners gather so
    /// many anyway.
    /// </summary>
    private const int Start = VoiceFormat.Lead;

    private readonly IOpusEncoder opus = MakeCodec();
    private readonly SpeechGate gate = new();
    private readonly short[][] frames = [.. Enumerable.Range(0, Start).Select(static _ => new short[VoiceFormat.FrameSize])];
    private readonly short[] raised = new short[VoiceFormat.FrameSize];
    private readonly byte[] packet = new byte[VoiceFormat.MaxPacketSize];

    /// <summary>Of the frame that is being filled. Silent ones count too, so the listener can tell a pause from a loss.</summary>
    private int number = 1;
    private int filled;
    private int unsent;
    private int tail;

    /// <summary>That of a soft voice at first, since a loud one is lowered at once.</summary>
    private float gain = 3;
    private long lastSpoken = long.MinValue / 2;

    public bool IsSpeaking => Environment.TickCount64 - Volatile.Read(ref lastSpoken) < VoiceFormat.SpeakingTime;

    /// <param name="samples">Any number.</param>
    /// <param name="playing">Mean loudness, of 1, of what the player hears meanwhile.</param>
    public void Push(ReadOnlySpan<short> samples, float playing)
    {
        while (!samples.IsEmpty)
        {
            var frame = frames[number % Start];
            var taken = Math.Min(samples.Length, frame.Length - filled);
            samples[..taken].CopyTo(frame.AsSpan(filled));
            samples = samples[taken..];
            filled += taken;
            if (filled < frame.Length)
                return;

            tail = gate.IsSpeech(frame, playing) ? Tail : tail - 1;
            unsent = Math.Min(unsent + 1, Start);
            if (tail > 0)
                for (; unsent > 0; unsent--)
                    Send(number - unsent + 1);

            filled = 0;
            number++;
        }
    }

    private static IOpusEncoder MakeCodec()
    {
        OpusCodecFactory.AttemptToUseNativeLibrary = false;
        var codec = OpusCodecFactory.CreateEncoder(VoiceClient.SampleRate, 1, OpusApplication.OPUS_APPLICATION_VOIP);
        codec.Bitrate = VoiceFormat.BitRate;
        codec.Complexity = 4;
        codec.UseInbandFEC = true;
        codec.PacketLossPercent = 10;
        // With a wider band nothing is left at this rate for the copies that mend losses.
        codec.MaxBandwidth = OpusBandwidth.OPUS_BANDWIDTH_WIDEBAND;
        return codec;
    }

    private void Send(int which)
    {
        Raise(frames[which % Start]);
        BinaryPrimitives.WriteUInt16LittleEndian(packet, (ushort)which);
        var size = opus.Encode(raised, raised.Length, packet.AsSpan(2), packet.Length - 2);
        Volatile.Write(ref lastSpoken, Environment.TickCount64);
        send(packet.AsSpan(0, size + 2));
    }

    /// <summary>Down at once, so that no first word is a shout, and up by and by.</summary>
    private void Raise(short[] frame)
    {
        var peak = 1;
        foreach (var sample in frame)
            peak = Math.Max(peak, Math.Abs((int)sample));

        var most = Math.Min(32000f / peak, LoudestLevel / SpeechGate.LevelOf(frame));
        var wanted = Math.Min(WantedLevel / gate.Voice, MostGain);
        var before = gain;
        gain = Math.Min(most, gain + (wanted - gain) * (wanted < gain ? 0.5f : 0.1f));
        for (var i = 0; i < frame.Length; i++)
            raised[i] = (short)Math.Clamp(frame[i] * float.Lerp(before, gain, Math.Min(1, i / Slope)), short.MinValue, short.MaxValue);
    }
}
