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
    private const double Seconds = 20;

    /// <summary>Of IP and UDP.</summary>
    private const int Header = 28;

    /// <summary>Seconds between two loud moments of the tone.</summary>
    private const double BeatInterval = 0.7;

    /// <summary>Peaks at the ear, of 1: half of what the loud moments have there, and a tenth of the rest. All voices arrive about as loud.</summary>
    private const float Loud = 0.06f, Sounding = 0.003f;

    /// <summary>On bad lines. A busy machine keeps one of a talk's threads waiting now and then, and that would count as a gap.</summary>
    private const int Talks = 3;

    public string Name => "voice";

    public IEnumerable<Measure> Run()
    {
        using var server = new MeasuredServer();
        var (delay, _, speaking) = Talk(server, trouble: 0, loudness: 1);
        yield return new Measure("voice: from mouth to ear", delay, 200, "ms");
        yield return new Measure("voice: traffic of who speaks", speaking, 8, "KB/s");
        yield return new Measure("voice: traffic in silence", Talk(server, trouble: 0, loudness: 0).Traffic, 0.7, "KB/s");
        (delay, var gap, _) = Enumerable.Range(0, Talks).Select(_ => Talk(server, trouble: 0.05, loudness: 1)).OrderBy(static talk => talk.Gap).ElementAt(Talks / 2);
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
        var heard = new List<double>();
        var (lastSound, gap, isLoud, isOver) = (double.MaxValue, 0.0, false, false);
        var clock = Stopwatch.StartNew();
        var mouth = EachHundredth(piece =>
        {
            var isBeat = piece % (int)(BeatInterval * 100) < 10;
            if (isBeat && piece % (int)(BeatInterval * 100) == 0)
                beats.Add(piece / 100.0);

            var samples = new short[VoiceClient.SampleRate / 100];
            for (var i = 0; i < samples.Length; i++)
                samples[i] = (short)(loudness * (isBeat ? 24000 : 6000) * MathF.Sin((piece * samples.Length + i) * 400 * MathF.Tau / VoiceClient.SampleRate));

            speaker.PushMicrophone(samples);
        });
        var ear = EachHundredth(piece =>
        {
            var stereo = new float[VoiceClient.SampleRate / 100 * 2];
            tap.Read(stereo);
            var now = (piece + 1) / 100.0;
            var level = stereo.Max();
            if (level > Sounding)
            {
                gap = Math.Max(gap, now - lastSound);
                lastSound = now;
            }

            if (level > Loud && !isLoud && now - heard.LastOrDefault(-1) > BeatInterval / 2)
                heard.Add(now);

            isLoud = level > Loud;
        });
        Thread.Sleep(1000);
        var (start, before) = (clock.Elapsed.TotalSeconds, Interlocked.Read(ref bytes));
        while (clock.Elapsed.TotalSeconds < start + Seconds)
        {
            world.Step(0.05f);
            speaker.Poll();
            listener.Poll();
            Thread.Sleep(50);
        }

        var traffic = (Interlocked.Read(ref bytes) - before) / (clock.Elapsed.TotalSeconds - start) / 1000;
        isOver = true;
        mouth.Join();
        ear.Join();
        var delays = heard.Select(time => time - beats.LastOrDefault(beat => beat <= time)).Order().ToArray();
        return (delays.Length == 0 ? double.PositiveInfinity : delays[delays.Length / 2] * 1000, gap * 1000, traffic);

        // A piece is over at the end of its time, for the microphone as for the ear.
        Thread EachHundredth(Action<int> work)
        {
            var thread = new Thread(() =>
            {
                for (var piece = 0; !isOver; piece++)
                {
                    while (clock.Elapsed.TotalSeconds < (piece + 1) / 100.0)
                        Thread.Sleep(1);
                    work(piece);
                }
            });
            thread.Start();
            return thread;
        }
    }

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
