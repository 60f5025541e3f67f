using System.Buffers.Binary;
using Concentus;
using Concentus.Enums;

namespace Sixfold.Online.Voice;

/// <summary>Turns what the microphone hears into packets, and keeps silence off the network.</summary>
/// <param name="send">Takes each packet, its number and its sound, on the thread that pushes.</param>
internal sealed class VoiceEncoder(Action<ReadOnlySpan<byte>> send)
{
    /// <summary>Mean loudness, of 1, above which someone speaks.</summary>
    private const float SpeechLevel = 0.008f;

    /// <summary>Packets that still leave after the last loud one, so that words keep their ends.</summary>
    private const int Tail = 20;

    private readonly IOpusEncoder opus = MakeCodec();
    private readonly short[] frame = new short[VoiceFormat.FrameSize];
    private readonly byte[] packet = new byte[VoiceFormat.MaxPacketSize];
    private int filled;
    private int tail;
    private ushort number;
    private long lastSpoken = long.MinValue / 2;

    public bool IsSpeaking => Environment.TickCount64 - Volatile.Read(ref lastSpoken) < VoiceFormat.SpeakingTime;

    public void Push(ReadOnlySpan<short> samples)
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

    private static IOpusEncoder MakeCodec()
    {
        OpusCodecFactory.AttemptToUseNativeLibrary = false;
        var codec = OpusCodecFactory.CreateEncoder(VoiceClient.SampleRate, 1, OpusApplication.OPUS_APPLICATION_VOIP);
        codec.Bitrate = VoiceFormat.BitRate;
        codec.Complexity = 4;
        codec.UseInbandFEC = true;
        codec.PacketLossPercent = 10;
        return codec;
    }

    private void Encode()
    {
        // Numbered also when silent, so the listener can tell a pause from a loss.
        number++;
        var energy = 0f;
        foreach (var sample in frame)
            energy += (float)sample * sample;

        tail = MathF.Sqrt(energy / frame.Length) > SpeechLevel * short.MaxValue ? Tail : tail - 1;
        if (tail <= 0)
            return;

        BinaryPrimitives.WriteUInt16LittleEndian(packet, number);
        var size = opus.Encode(frame, frame.Length, packet.AsSpan(2), packet.Length - 2);
        Volatile.Write(ref lastSpoken, Environment.TickCount64);
        send(packet.AsSpan(0, size + 2));
    }
}
