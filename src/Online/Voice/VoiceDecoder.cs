using System.Buffers.Binary;
using Concentus;

namespace Sixfold.Online.Voice;

/// <summary>
/// Puts one player's packets back in order and plays them a moment late, so that they may arrive unevenly.
/// Packets come on one thread and are heard on another.
/// </summary>
internal sealed class VoiceDecoder
{
    /// <summary>With more than this many waiting, the oldest are skipped: talk must not lag behind.</summary>
    private const int MaxWaiting = 8;

    /// <summary>Missing packets that are made up before it is silence.</summary>
    private const int MaxGuesses = 4;

    /// <summary>Packets over which it shows that more wait than ever have to.</summary>
    private const int Watch = 50;

    private readonly Lock gate = new();
    private readonly IOpusDecoder opus;
    private readonly SortedList<int, byte[]> waiting = [];
    private readonly short[] frame = new short[VoiceFormat.FrameSize];
    private int played = VoiceFormat.FrameSize;
    private int next;
    private int newest;
    private int guesses;
    private int watched;
    private int fewest = int.MaxValue;
    private bool isPlaying;
    private long lastArrival = long.MinValue / 2;

    public VoiceDecoder()
    {
        OpusCodecFactory.AttemptToUseNativeLibrary = false;
        opus = OpusCodecFactory.CreateDecoder(VoiceClient.SampleRate, 1);
    }

    public bool IsSpeaking => Environment.TickCount64 - Volatile.Read(ref lastArrival) < VoiceFormat.SpeakingTime;

    public void Add(ReadOnlySpan<byte> packet)
    {
        if (packet.Length is <= 2 or > VoiceFormat.MaxPacketSize)
            return;

        Volatile.Write(ref lastArrival, Environment.TickCount64);
        lock (gate)
        {
            // Numbers wrap round; counted on from the newest they only rise.
            var number = newest + (short)(BinaryPrimitives.ReadUInt16LittleEndian(packet) - (ushort)newest);
            newest = Math.Max(newest, number);
            if (isPlaying && number < next)
            {
                // Late, not lost: the talk goes on from it, a little later than before.
                if (number < next - guesses || waiting.Count > 0)
                    return;

                next = number;
            }

            waiting[number] = packet[2..].ToArray();
            if (waiting.Count <= MaxWaiting)
                return;

            // The talk goes on behind the skipped one. If it were made up, as a lost one, the next packet would find no room again.
            waiting.RemoveAt(0);
            (next, guesses) = (waiting.GetKeyAtIndex(0), 0);
        }
    }

    /// <summary>Silence where there is nothing.</summary>
    public void Read(Span<short> samples)
    {
        lock (gate)
        {
            while (!samples.IsEmpty)
            {
                if (played == frame.Length && !DecodeNext())
                {
                    samples.Clear();
                    return;
                }

                var taken = Math.Min(samples.Length, frame.Length - played);
                frame.AsSpan(played, taken).CopyTo(samples);
                samples = samples[taken..];
                played += taken;
            }
        }
    }

    private bool DecodeNext()
    {
        if (!isPlaying)
        {
            if (waiting.Count < VoiceFormat.Lead)
                return false;

            isPlaying = true;
            next = waiting.GetKeyAtIndex(0);
        }

        if (waiting.Count == 0 && guesses == MaxGuesses)
        {
            isPlaying = false;
            guesses = 0;
            return false;
        }

        if (waiting.Count > 0 && waiting.GetKeyAtIndex(0) - next is var gap and (< 0 or > MaxGuesses))
            next += gap;

        try
        {
            if (waiting.Remove(next, out var packet))
            {
                guesses = 0;
                opus.Decode(packet, frame, frame.Length);
            }
            else
            {
                // The packet after a lost one carries a rough copy of it; without that, the codec makes something up.
                guesses++;
                var hasCopy = waiting.TryGetValue(next + 1, out var following);
                opus.Decode(hasCopy ? following : [], frame, frame.Length, hasCopy);
            }
        }
        catch (OpusException)
        {
            Array.Clear(frame);
        }

        next++;
        played = 0;
        CatchUp();
        return true;
    }

    /// <summary>What was once held back for late packets is given up when they come in time again.</summary>
    private void CatchUp()
    {
        fewest = Math.Min(fewest, waiting.Count);
        if (++watched < Watch)
            return;

        if (fewest >= VoiceFormat.Lead)
        {
            waiting.RemoveAt(0);
            next = waiting.GetKeyAtIndex(0);
        }

        (watched, fewest) = (0, int.MaxValue);
    }
}
