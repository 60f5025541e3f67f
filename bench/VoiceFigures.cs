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

    /// <summary>Peak at the ear, of 1, from where something is heard: a tenth of a voice.</summary>
    private const float Sounding = 0.01f;

    public string Name => "voice";

    public IEnumerable<Measure> Run()
    {
        using var server = new MeasuredServer();
        var (delay, _, speaking) = Talk(server, trouble: 0, loudness: 1);
        yield return new Measure("voice: from mouth to ear", delay, 200, "ms");
        yield return new Measure("voice: traffic of who speaks", speaking, 8, "KB/s");
        yield return new Measure("voice: traffic in silence", Talk(server, trouble: 0, loudness: 0).Traffic, 0.7, "KB/s");
        (delay, var gap, _) = Talk(server, trouble: 0.05, loudness: 1);
        yield return new Measure("voice: from mouth to ear on bad lines", delay, 200, "ms", null);
        yield return new Measure("voice: longest gap on bad lines", gap, 100, "ms");
    }

    /// <param name="server">Where they meet.</param>
    /// <param name="trouble">Share of packets that get lost on each line.</param>
    /// <param name="loudness">0 for a silent speaker.</param>
    private (double Delay, double Gap, double Traffic) Talk(MeasuredServer server, double trouble, float loudness)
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
        var (silent, gap, wasBeat, before, end) = (0, 0, false, 0L, 0.0);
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

            // A piece is over at the end of its time, for the microphone as for the ear. When this thread has to wait for longer, both wait, and the
            // talk goes on from there: what the machine is busy with makes no gap.
            for (end = Math.Max(end + (1.0 / Pieces), clock.Elapsed.TotalSeconds); clock.Elapsed.TotalSeconds < end;)
                Thread.Sleep(1);

            var waves = piece % BeatInterval < BeatInterval / 7 ? Beat : Tone;
            for (var i = 0; i < samples.Length; i++)
                samples[i] = (short)(loudness * 8000 * MathF.Sin(i * waves * MathF.Tau / samples.Length));

            speaker.PushMicrophone(samples);
            tap.Read(stereo);
            silent = stereo.Max() > Sounding ? 0 : silent + 1;
            if (piece >= WarmUp * Pieces)
                gap = Math.Max(gap, silent);

            var isBeat = WavesIn(stereo) > (Tone + Beat) / 2;
            if (isBeat && !wasBeat)
                delays.Add(clock.Elapsed.TotalSeconds - beats[^1]);

            wasBeat = isBeat;
        }

        return (delays.Count == 0 ? double.PositiveInfinity : delays.Order().ElementAt(delays.Count / 2) * 1000, gap * 1000.0 / Pieces, (Interlocked.Read(ref bytes) - before) / Seconds / 1000.0);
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
