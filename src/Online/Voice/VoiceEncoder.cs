using System.Buffers.Binary;
using System.Collections.Concurrent;
using Concentus;
using Concentus.Enums;

namespace Sixfold.Online.Voice;

/// <summary>Turns what the microphone hears into packets, and keeps silence off the network.</summary>
internal sealed class VoiceEncoder
{
    /// <summary>Mean loudness, of 1, above which someone speaks.</summary>
    private const float SpeechLevel = 0.008f;

    /// <summary>Packets that still leave after the last loud one, so that words keep their ends.</summary>
    private const int Tail = 20;

    /// <summary>What waits longer than this many packets is no talk any more.</summary>
    private const int MaxWaiting = 25;

    private readonly IOpusEncoder opus;
    private readonly float[] frame = new float[VoiceFormat.FrameSize];
    private readonly short[] coded = new short[VoiceFormat.FrameSize];
    private readonly byte[] packet = new byte[VoiceFormat.MaxPacketSize];
    private readonly ConcurrentQueue<byte[]> packets = new();
    private int filled;
    private int tail;
    private ushort number;
    private long lastSpoken = long.MinValue / 2;

    public VoiceEncoder()
    {
        OpusCodecFactory.AttemptToUseNativeLibrary = false;
        opus = OpusCodecFactory.CreateEncoder(VoiceClient.SampleRate, 1, OpusApplication.OPUS_APPLICATION_VOIP);
        opus.Bitrate = VoiceFormat.BitRate;
        opus.Complexity = 4;
        opus.UseInbandFEC = true;
        opus.PacketLossPercent = 10;
    }

    public bool IsSpeaking => Environment.TickCount64 - Volatile.Read(ref lastSpoken) < VoiceFormat.SpeakingTime;

    public void Push(ReadOnlySpan<float> samples)
    {
        while (!samples.IsEmpty)
        {
            var taken = Math.Min(samples.Length, frame.Length - filled);
            samples[..taken].CopyTo(frame.AsSpan(filled));
            samples = samples[taken..];
            filled += taken;
            if (filled < frame.Length)
                return;

            filled = 0;
            Encode();
        }
    }

    /// <summary>A packet's number and its sound.</summary>
    public bool TryTake(out byte[] next) => packets.TryDequeue(out next!);

    private void Encode()
    {
        // Numbered also when silent, so the listener can tell a pause from a loss.
        number++;
        var energy = 0f;
        foreach (var sample in frame)
            energy += sample * sample;

        tail = MathF.Sqrt(energy / frame.Length) > SpeechLevel ? Tail : tail - 1;
        if (tail <= 0)
            return;

        BinaryPrimitives.WriteUInt16LittleEndian(packet, number);
        for (var i = 0; i < frame.Length; i++)
            coded[i] = (short)(Math.Clamp(frame[i], -1, 1) * short.MaxValue);

        var size = opus.Encode(coded, coded.Length, packet.AsSpan(2), packet.Length - 2);
        if (packets.Count < MaxWaiting)
            packets.Enqueue(packet[..(size + 2)]);

        Volatile.Write(ref lastSpoken, Environment.TickCount64);
    }
}
