using System.Diagnostics;
using Sixfold.Engine;
using Sixfold.Online;
using Sixfold.Online.Voice;
using Sixfold.Online.Wire;
using Sixfold.Server.Tests;

namespace Sixfold.Bench;

/// <summary>
/// What one player says and another hears, on the way through microphone pieces, server and mixer; the buffers of the sound cards
/// themselves come on top. The listener's game has long frames.
/// </summary>
public sealed class VoiceFigures : IFigure, IVoiceTarget
{
    /// <summary>Of one talk, after the time in which both lines settle.</summary>
    private const int Seconds = 20, WarmUp = 1;

    /// <summary>Pieces of sound in a second, between two frames of the game, and between two beats.</summary>
    private const int Pieces = 100, LongFrame = 5, BeatInterval = 70;

    /// <summary>Of IP and UDP.</summary>
    private const int Header = 28;

    /// <summary>Waves in a piece of the tone, and in a piece of a beat. Loudness tells none apart at the ear, since all voices arrive about as loud.</summary>
    private const int Tone = 4, Beat = 12;

    /// <summary>Share of packets that a bad line loses, and of those that it delivers late.</summary>
    private const double Trouble = 0.05;

    public string Name => "voice";

    public IEnumerable<Measure> Run()
    {
        using var server = new MeasuredServer();
        var (delay, speaking) = Talk(server, trouble: 0, loudness: 1);
        yield return new Measure("voice: from mouth to ear", delay, 200, "ms");
        yield return new Measure("voice: traffic of who speaks", speaking, 8, "KB/s");
        yield return new Measure("voice: traffic in silence", Talk(server, trouble: 0, loudness: 0).Traffic, 0.7, "KB/s");
        yield return new Measure("voice: from mouth to ear on bad lines", Talk(server, Trouble, loudness: 1).Delay, 200, "ms", null);
        yield return new Measure("voice: longest gap on bad lines", LongestGap(), 100, "ms");
    }

    /// <param name="server">Where they meet.</param>
    /// <param name="trouble">Share of packets that get lost on each line.</param>
    /// <param name="loudness">0 for a silent speaker.</param>
    private (double Delay, double Traffic) Talk(MeasuredServer server, double trouble, float loudness)
    {
        var bytes = 0L;
        using var line = new BadNetwork(server.Port) { Trouble = trouble, Eavesdropper = packet => Interlocked.Add(ref bytes, packet.Length + Header) };
        using var farLine = new BadNetwork(server.Port) { Trouble = trouble };
        using var speaker = new VoiceClient(this) { IsTransmitting = true };
        using var listener = new VoiceClient(this);
        Join(speaker, line.Address, server.Key, "speaker");
        Join(listener, farLine.Address, server.Key, "listener");

        using var world = new World(new WorldOptions());
        var tap = new SoundTap(world, VoiceClient.SampleRate);
        var source = new SceneObject("Speaker").Add<AudioSource>();
        source.Feed = new Words(listener.Players[0]);
        source.Play();

        var beats = new List<double>();
        var delays = new List<double>();
        var (wasBeat, before, end) = (false, 0L, 0.0);
        var (samples, stereo) = (new short[VoiceClient.SampleRate / Pieces], new float[VoiceClient.SampleRate / Pieces * 2]);
        var clock = Stopwatch.StartNew();
        for (var piece = 0; piece < (WarmUp + Seconds) * Pieces; piece++)
        {
            if (piece == WarmUp * Pieces)
                before = Interlocked.Read(ref bytes);

            if (piece % LongFrame == 0)
            {
                world.Step((float)LongFrame / Pieces);
                speaker.Poll();
                listener.Poll();
            }

            if (piece % BeatInterval == 0)
                beats.Add(clock.Elapsed.TotalSeconds);

            // A piece is over at the end of its time, for the microphone as for the ear. When this thread has to wait for longer, both wait.
            for (end = Math.Max(end + (1.0 / Pieces), clock.Elapsed.TotalSeconds); clock.Elapsed.TotalSeconds < end;)
                Thread.Sleep(1);

            Sing(samples, piece % BeatInterval < BeatInterval / 7 ? Beat : Tone, loudness);
            speaker.PushMicrophone(samples);
            tap.Read(stereo);
            var isBeat = WavesIn(stereo) > (Tone + Beat) / 2;
            if (isBeat && !wasBeat)
                delays.Add(clock.Elapsed.TotalSeconds - beats[^1]);

            wasBeat = isBeat;
        }

        return (delays.Count == 0 ? double.PositiveInfinity : delays.Order().ElementAt(delays.Count / 2) * 1000, (Interlocked.Read(ref bytes) - before) / Seconds / 1000.0);
    }

    /// <summary>
    /// Milliseconds. Encoder, lines and decoder live in the talk's own time, in which no busy machine keeps a packet waiting. Now and then a line
    /// stands still, and then everything arrives at once: what is missing until then is no fault of the talk, but nothing may be missing afterwards.
    /// </summary>
    private static double LongestGap()
    {
        const int Minutes = 10, Late = 30, StandstillInterval = 5000, Standstill = 200, Piece = 1000 / Pieces, Sounding = short.MaxValue / 200;
        var random = new Random(7);
        var (now, silent, gap) = (0, 0, 0);
        bool IsStill(int time) => time % StandstillInterval < Standstill;
        var underway = new PriorityQueue<byte[], (int Arrival, int Sent)>();
        var encoder = new VoiceEncoder(packet =>
        {
            var arrival = now;
            for (var line = 0; line < 2; line++)
            {
                if (random.NextDouble() < Trouble)
                    return;
                if (random.NextDouble() < Trouble)
                    arrival += Late;
            }

            underway.Enqueue(packet.ToArray(), (IsStill(arrival) ? arrival - (arrival % StandstillInterval) + Standstill : arrival, now));
        });
        var decoder = new VoiceDecoder();
        var samples = new short[VoiceClient.SampleRate / Pieces];
        for (; now < Minutes * 60_000; now += Piece)
        {
            Sing(samples, Tone, 1);
            encoder.Push(samples, 0);
            while (underway.TryPeek(out var packet, out var due) && due.Arrival <= now)
            {
                decoder.Add(packet);
                underway.Dequeue();
            }

            decoder.Read(samples);
            silent = samples.Max() > Sounding || IsStill(now) ? 0 : silent + Piece;
            gap = Math.Max(gap, silent);
        }

        return gap;
    }

    private static void Sing(short[] samples, int waves, float loudness)
    {
        for (var i = 0; i < samples.Length; i++)
            samples[i] = (short)(loudness * 8000 * MathF.Sin(i * waves * MathF.Tau / samples.Length));
    }

    /// <summary>On the left side.</summary>
    private static int WavesIn(float[] stereo) => Enumerable.Range(1, (stereo.Length / 2) - 1).Count(i => stereo[2 * i] > 0 && stereo[2 * (i - 1)] <= 0);

    private static void Join(VoiceClient client, ServerAddress address, byte[] key, string user)
    {
        var token = RealtimeToken.Issue(key, user, DateTimeOffset.UtcNow.AddHours(1).ToUnixTimeSeconds()).ToText();
        client.Connect(address, new Credentials(user, token), "bench", "talk");
        for (; client.LocalPlayer is null; Thread.Sleep(1))
            client.Poll();
    }

    private sealed class Words(VoicePlayer player) : ISampleFeed
    {
        public int SampleRate => VoiceClient.SampleRate;

        public void Read(Span<short> into) => player.Read(into);
    }
}
