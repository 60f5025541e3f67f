using Sixfold.Online.Voice;

namespace Sixfold.Online.Tests;

/// <summary>What of a microphone reaches the others.</summary>
public sealed class SpeechTests
{
    private const int Frame = VoiceFormat.FrameSize;

    /// <summary>Mean loudness, of 1, of a match as the player hears it.</summary>
    private const float Match = 0.06f;

    private readonly List<int> sent = [];

    [Theory]
    [InlineData(0.1f, 0, true)]
    // A soft microphone, with a headset.
    [InlineData(0.0056f, 0.001f, true)]
    // Loudspeakers beside a microphone: the match alone, and the player over it.
    [InlineData(0, 0.15f, false)]
    [InlineData(0, 0.03f, false)]
    [InlineData(0.1f, 0.1f, true)]
    public void Soft_voices_are_heard_and_what_loudspeakers_play_is_not(float voice, float echo, bool isHeard)
    {
        var encoder = new VoiceEncoder(packet => sent.Add(packet[0] | packet[1] << 8));
        for (var i = 1; i <= 500; i++)
        {
            // Shots over music; the player speaks in syllables, after some seconds.
            var playing = Match * (i % 9 < 2 ? 3 : 1);
            var speaks = i > 250 && i % 15 < 8;
            encoder.Push(Sound(i, MathF.Max(0.0005f, MathF.Max(playing * echo, speaks ? voice : 0))), playing);
        }
        Assert.DoesNotContain(sent, number => number <= 245);
        Assert.InRange(sent.Count, isHeard ? 230 : 0, isHeard ? 255 : 0);
    }

    /// <param name="voice">Mean loudness, of 1, of its vowels.</param>
    [Theory]
    [InlineData(0.35f)]
    [InlineData(0.1f)]
    [InlineData(0.03f)]
    public void All_voices_are_about_as_loud_from_the_first_word_on_also_after_a_minute_of_breath(float voice)
    {
        const int Word = 10, Pause = 3000;
        var decoder = new VoiceDecoder();
        var encoder = new VoiceEncoder(decoder.Add);
        var random = new Random(1);
        var heard = new short[Frame];
        var words = new List<double>();
        for (var i = 0; i < Pause + 300; i++)
        {
            var isBreath = i % Pause >= 300 && i % 50 < 20;
            encoder.Push(isBreath ? [.. Enumerable.Range(0, Frame).Select(_ => (short)random.Next(-700, 700))] : Sound(i, i % Pause < 300 && i % 20 < Word ? voice : 0.0005f), 0);
            decoder.Read(heard);

            // The middle of a word, which is heard a little later than it was spoken.
            if (i % Pause < 300 && i % 20 == VoiceFormat.Lead + (Word / 2))
                words.Add(Math.Sqrt(heard.Average(static sample => (double)sample * sample)) / short.MaxValue);
        }

        Assert.All(words, static loudness => Assert.InRange(loudness, 0.08, 0.113));
    }

    /// <param name="pause">What plays between the loud moments: some wind, or nothing.</param>
    [Theory]
    [InlineData(0.01f)]
    [InlineData(0)]
    public void Nothing_that_plays_in_a_headset_closes_a_noisy_microphone(float pause)
    {
        var encoder = new VoiceEncoder(packet => sent.Add(packet[0] | packet[1] << 8));
        for (var i = 1; i < 600; i++)
            encoder.Push(Sound(i, InSentence(i) && i % 15 < 8 ? 0.03f : 0.002f), i % 16 < 8 ? 0.3f : pause);

        // The first pause tells that nothing comes back.
        Assert.Equal(Enumerable.Range(150, 450).Where(InSentence), sent.Where(number => number >= 150 && InSentence(number)));

        static bool InSentence(int number) => number % 150 < 100;
    }

    [Fact]
    public void Packets_that_come_all_at_once_leave_no_holes_behind_them()
    {
        var packets = new List<byte[]>();
        var encoder = new VoiceEncoder(packet => packets.Add(packet.ToArray()));
        for (var i = 0; i < 100; i++)
            encoder.Push(Sound(i, 0.1f), 0);

        var decoder = new VoiceDecoder();
        var heard = new short[Frame];
        var loudness = new List<int>();
        for (var i = 0; i < packets.Count; i++)
        {
            decoder.Add(packets[i]);
            if (i < 10 || i == 12)
                continue;

            decoder.Read(heard);
            loudness.Add(heard.Max());
        }
        Assert.InRange(loudness.Skip(5).Min(), loudness.Max() / 2, loudness.Max());
    }

    [Fact]
    public void Soft_beginnings_leave_with_the_word_and_a_lost_packet_comes_with_the_next()
    {
        var packets = new List<byte[]>();
        var encoder = new VoiceEncoder(packet => packets.Add(packet.ToArray()));
        for (var i = 1; i <= 60; i++)
            encoder.Push(Sound(i, i < 20 ? 0.0005f : i == 40 ? 0.3f : 0.03f), 0);
        Assert.Equal(Enumerable.Range(18, 43), packets.Select(packet => packet[0] | packet[1] << 8));

        // Nothing before the lost one tells how loud it was.
        Assert.InRange(Hear(packets.Where(packet => packet[0] != 40)) / Hear(packets), 0.5, 2);

        static double Hear(IEnumerable<byte[]> packets)
        {
            var decoder = new VoiceDecoder();
            var heard = new short[Frame];
            return packets.Sum(packet =>
            {
                decoder.Add(packet);
                decoder.Read(heard);
                return heard.Sum(sample => (double)sample * sample);
            });
        }
    }

    /// <summary>One frame of a voice at this mean loudness, of 1: a low tone with its overtones.</summary>
    private static short[] Sound(int frame, float loudness) =>
        [.. Enumerable.Range(frame * Frame, Frame).Select(i => (short)(32767 * loudness * Enumerable.Range(1, 12).Sum(k => Math.Sin(i * 150 * k * Math.Tau / VoiceClient.SampleRate) / k)))];
}
