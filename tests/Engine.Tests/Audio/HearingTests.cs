using System.Collections;
using System.Numerics;

namespace Sixfold.Engine.Tests;

/// <summary>What comes out of the loudspeakers. One at a time: the sound library knows one current device.</summary>
public sealed class HearingTests
{
    private static readonly AudioClip Tone = Sine(440, 0.5f);

    [Fact]
    public void A_place_is_heard_from_its_side_and_fades_with_distance()
    {
        using var test = new TestWorld();
        var speaker = new Loudspeaker(test.World);
        var ear = new SceneObject("Ear").Add<AudioListener>();
        ear.Transform.Position = new Vector3(100, 0, 0);
        var source = Play(new Vector3(105, 0, 0));
        (source.SpatialBlend, source.MaxDistance) = (1, 30);
        speaker.Listen(0.1f);

        var (left, right) = speaker.Listen(0.3f);
        Assert.True(right > left * 4, $"left {left}, right {right}");

        ear.Transform.LocalAngles = new Vector3(0, 180, 0);
        speaker.Listen(0.1f);
        var turned = speaker.Listen(0.3f);
        Assert.True(turned.Left > turned.Right * 4, $"turned: left {turned.Left}, right {turned.Right}");

        source.Transform.Position = new Vector3(115, 0, 0);
        speaker.Listen(0.1f);
        var far = speaker.Listen(0.3f).Left;
        Assert.InRange(far, turned.Left * 0.01f, turned.Left * 0.3f);

        source.Transform.Position = new Vector3(131, 0, 0);
        speaker.Listen(0.1f);
        Assert.Equal(0, speaker.Listen(0.3f).Left, 1e-7f);
    }

    [Fact]
    public void One_hears_how_far_to_turn()
    {
        using var test = new TestWorld();
        var speaker = new Loudspeaker(test.World);
        var source = Play(default);
        source.SpatialBlend = 1;
        var last = 1f;
        foreach (var angle in (float[])[20, 45, 70, 90])
        {
            source.Transform.Position = new Vector3(MathF.Sin(float.DegreesToRadians(angle)), 0, -MathF.Cos(float.DegreesToRadians(angle))) * 3;
            speaker.Listen(0.1f);
            var (left, right) = speaker.Listen(0.3f);
            Assert.True(right / left > last * 3, $"{angle} degrees: {right / left}, before {last}");
            Assert.True(right / left < 3000, $"{angle} degrees: one ear hears nothing");
            last = right / left;
        }
    }

    [Fact]
    public void What_is_far_is_heard_later_and_duller()
    {
        using var test = new TestWorld();
        var speaker = new Loudspeaker(test.World);
        var (low, high) = (Sine(200, 0.5f), Sine(6000, 0.5f));

        Assert.True(Hear(low, 2, skip: 0) > 0.001f);
        Assert.Equal(0, Hear(low, 68, skip: 0));
        Assert.InRange(Hear(high, 2, 0.3f) / Hear(low, 2, 0.3f), 0.7f, 1.1f);
        Assert.InRange(Hear(high, 68, 0.3f) / Hear(low, 68, 0.3f), 0.001f, 0.2f);

        speaker.Listen(1.5f);
        var blast = new SceneObject("Blast").Add<AudioSource>();
        blast.Transform.Position = new Vector3(68, 0, 0);
        (blast.Clip, blast.SpatialBlend, blast.MaxDistance) = (low, 1, 200);
        blast.Play();
        Assert.Equal((0, true, 0), (speaker.Listen(0.16f).Left, blast.IsPlaying, blast.Time));
        Assert.True(speaker.Listen(0.16f).Left > 0);

        float Hear(AudioClip clip, float distance, float skip)
        {
            speaker.Listen(1.5f);
            test.World.Module<AudioModule>().PlayAt(clip, new Vector3(0, 0, -distance), maxDistance: 200);
            speaker.Listen(skip);
            return speaker.Listen(0.16f).Left;
        }
    }

    [Fact]
    public void A_place_answers_to_what_happens_in_it_and_to_nothing_else()
    {
        using var test = new TestWorld();
        var speaker = new Loudspeaker(test.World);
        var knock = new AudioClip([.. Enumerable.Range(0, 4410).Select(i => (short)(20000 * Math.Sin(i * 0.1)))], 1, 44100);
        var source = new SceneObject("Source").Add<AudioSource>();
        source.SpatialBlend = 1;
        Assert.Equal(0, Answer());

        var hall = new SceneObject("Hall").Add<Reverb>();
        (hall.strength, hall.decay) = (0.5f, 3);
        Assert.True(Answer() > 1e-6f);

        source.SpatialBlend = 0;
        speaker.Listen(6);
        Assert.Equal(0, Answer(), 1e-7f);

        float Answer()
        {
            source.PlayOnce(knock);
            speaker.Listen(0.4f);
            return speaker.Listen(0.3f).Left;
        }
    }

    [Fact]
    public void What_is_behind_is_duller_and_softer_than_in_front()
    {
        using var test = new TestWorld();
        var speaker = new Loudspeaker(test.World);
        var ear = new SceneObject("Ear").Add<AudioListener>();
        var (low, high) = (Sine(200, 0.5f), Sine(6000, 0.5f));
        var source = Play(new Vector3(0, 0, -4), low);
        source.SpatialBlend = 1;
        var (front, frontTreble) = (Hear(low), Hear(high));
        // The same sound, as the player turns away from it.
        ear.Transform.LocalAngles = new Vector3(0, 180, 0);
        Assert.InRange(Hear(low) / front, 0.3f, 0.7f);
        Assert.InRange(Hear(high) / frontTreble, 0.001f, 0.05f);

        float Hear(AudioClip clip)
        {
            if (source.Clip != clip)
            {
                source.Clip = clip;
                source.Play();
            }
            speaker.Listen(0.1f);
            return speaker.Listen(0.3f).Left;
        }
    }

    [Fact]
    public void From_afar_the_place_is_heard_more_than_the_sound_itself()
    {
        using var test = new TestWorld();
        var speaker = new Loudspeaker(test.World);
        var hall = new SceneObject("Hall").Add<Reverb>();
        (hall.strength, hall.decay, hall.delay) = (0.5f, 2, 0.2f);
        Assert.InRange(ShareOfAnswer(45) / ShareOfAnswer(3), 4, 40);

        float ShareOfAnswer(float distance)
        {
            speaker.Listen(6);
            var source = new SceneObject("Source").Add<AudioSource>();
            source.Transform.Position = new Vector3(0, 0, -distance);
            (source.SpatialBlend, source.MaxDistance) = (1, 100);
            source.PlayOnce(new AudioClip([.. Enumerable.Range(0, 2000).Select(i => (short)(20000 * Math.Sin(i * 0.05)))], 1, 44100));
            // The answer begins once the sound itself is over.
            var direct = speaker.Listen(0.2f).Left;
            return speaker.Listen(0.4f).Left / direct;
        }
    }

    [Fact]
    public void Volumes_of_source_groups_and_world_multiply()
    {
        using var test = new TestWorld(
            ("Mixer.xml", """<AudioMixer parameters="Music; Sound"/>"""),
            ("All.xml", """<AudioMixerGroup mixer="Mixer" volume="-6.0206"/>"""),
            ("Music.xml", """<AudioMixerGroup mixer="Mixer" parent="All" parameter="Music"/>"""));
        var speaker = new Loudspeaker(test.World);
        var source = Play(default);
        var full = Loudness();

        source.Output = test.World.Content.Load<AudioMixerGroup>("Music")!;
        Assert.Equal(0.5f, Loudness() / full, 0.02f);

        Assert.True(source.Output.Mixer!.SetVolume("Music", -12.0412f));
        Assert.Equal(0.125f, Loudness() / full, 0.01f);
        Assert.False(source.Output.Mixer.SetVolume("Muzak", 0));

        test.World.Module<AudioModule>().Volume = 0;
        Assert.Equal(0, Loudness(), 1e-4f);

        float Loudness()
        {
            speaker.Listen(0.1f);
            return MathF.Sqrt(speaker.Listen(0.3f).Left);
        }
    }

    [Fact]
    public void The_world_knows_how_loud_it_is()
    {
        using var test = new TestWorld();
        var speaker = new Loudspeaker(test.World);
        var audio = test.World.Module<AudioModule>();
        var source = Play(default);
        Assert.Equal(0.5f / MathF.Sqrt(2), Heard(), 0.01f);
        source.Volume = 0.5f;
        Assert.Equal(0.25f / MathF.Sqrt(2), Heard(), 0.01f);

        source.Feed = new Hum();
        source.Play();
        Assert.InRange(Heard(), 0.1f, 0.5f);
        source.Stop();
        Assert.Equal(0, Heard());

        float Heard()
        {
            speaker.Listen(0.1f);
            return audio.Loudness;
        }
    }

    [Fact]
    public void Of_too_many_sounds_the_least_important_are_dropped_and_the_rest_costs_no_memory()
    {
        using var test = new TestWorld();
        var speaker = new Loudspeaker(test.World);
        var quiet = Sine(100, 0.001f);
        var crowd = Enumerable.Range(0, 60).Select(_ => Play(default, quiet)).ToList();
        var important = Play(default);
        important.Priority = 10;
        speaker.Listen(0.1f);
        Assert.InRange(speaker.Listen(0.2f).Left, 0.03f, 0.2f);

        important.Priority = 200;
        speaker.Listen(0.1f);
        Assert.InRange(speaker.Listen(0.2f).Left, 0, 0.01f);
        Assert.All(crowd, s => Assert.True(s.IsPlaying));

        important.Priority = 10;
        speaker.Listen(1);
        // The calmest of some rounds: code that the runtime hasn't finished yet needs memory of its own.
        Assert.Equal(0, Enumerable.Range(0, 20).Min(_ =>
        {
            var before = GC.GetAllocatedBytesForCurrentThread();
            speaker.Listen(1);
            return GC.GetAllocatedBytesForCurrentThread() - before;
        }));
    }

    [Fact]
    public void A_long_piece_plays_from_any_place_and_loops_without_a_gap()
    {
        using var world = new World();
        var piece = world.Content.Load<AudioClip>("Music/loseMusic")!;
        Assert.InRange(piece.Length, 8, 12);
        var speaker = new Loudspeaker(world);
        var source = Play(default, piece);

        // Nearly silent in its first half second and its last, loud between them. Decoding runs beside the game.
        Assert.True(IsLoudFrom(3), "in the middle");

        Assert.True(IsLoudFrom(piece.Length - 0.2f, after: 1.4f), "after the end");
        Assert.InRange(source.Time, 1.2f, 2.2f);

        bool IsLoudFrom(float time, float after = 0)
        {
            for (var i = 0; i < 3000; i++)
            {
                source.Time = time;
                speaker.Listen(after + 0.1f);
                if (speaker.Listen(0.6f).Left > 0.001f)
                    return true;
                Thread.Sleep(10);
            }
            return false;
        }
    }

    [Fact]
    public void A_lost_device_goes_unnoticed_and_sound_comes_back_where_it_would_be()
    {
        using var test = new TestWorld();
        var speaker = new Loudspeaker(test.World);
        var source = Play(default);
        Assert.True(speaker.Listen(0.2f).Left > 0.01f);

        speaker.Tap.IsPlugged = false;
        Assert.Equal(0, speaker.Listen(1).Left);
        Assert.False(test.World.Module<AudioModule>().HasDevice);
        Assert.True(source.IsPlaying);

        speaker.Tap.IsPlugged = true;
        speaker.Listen(5);
        Assert.True(speaker.Listen(0.2f).Left > 0.01f);
        Assert.DoesNotContain(test.Errors, e => e.Contains(nameof(AudioModule), StringComparison.Ordinal));
    }

    [Fact]
    public void A_feed_is_heard_on_while_no_frame_comes_and_passes_while_nobody_hears_it()
    {
        using var test = new TestWorld();
        var speaker = new Loudspeaker(test.World);
        var source = new SceneObject("Speaker").Add<AudioSource>();
        var feed = new Hum();
        source.Feed = feed;
        source.Play();
        speaker.Listen(0.1f);
        var half = new float[44100];
        speaker.Tap.Read(half);
        Assert.True(half[^2000..].Average(sample => sample * sample) > 0.01f);

        source.Mute = true;
        speaker.Listen(0.1f);
        var before = feed.Passed;
        speaker.Listen(1);
        Assert.InRange(feed.Passed - before, 47_000, 49_000);
    }

    [Fact]
    public void A_recording_is_a_file_that_others_can_play()
    {
        using var test = new TestWorld();
        Play(default);
        var file = Path.GetTempFileName();
        using (var recording = new SoundRecording(test.World, file))
            for (var i = 0; i < 25; i++)
            {
                test.World.Step(0.02f);
                recording.Step();
            }

        var bytes = File.ReadAllBytes(file);
        File.Delete(file);
        Assert.InRange(bytes.Length, 44 + 22049 * 8, 44 + 22050 * 8);
        Assert.Equal(bytes.Length - 44, BitConverter.ToInt32(bytes, 40));
        Assert.Contains(Enumerable.Range(0, 1000).Select(i => BitConverter.ToSingle(bytes, bytes.Length - 4 - i * 8)), s => s > 0.2f);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void What_begins_before_or_after_a_frame_s_work_keeps_its_first_moments(bool isInput)
    {
        using var test = new TestWorld();
        var hand = test.World.Module<Hand>();
        var speaker = new Loudspeaker(test.World);
        speaker.Listen(0.1f);

        if (isInput)
            hand.Task = Click;
        else
            test.World.StartRoutine(Late(), FrameStage.FrameEnd);
        Assert.True(speaker.Listen(0.06f).Left > 0.001f);

        // Shorter than a frame.
        void Click() => test.World.Module<AudioModule>().PlayAt(new AudioClip([.. Enumerable.Repeat((short)16000, 400)], 1, 44100), Vector3.Zero);

        IEnumerator Late()
        {
            Click();
            yield break;
        }
    }

    private static AudioSource Play(Vector3 place, AudioClip? clip = null)
    {
        var source = new SceneObject("Source").Add<AudioSource>();
        source.Transform.Position = place;
        (source.Clip, source.Loop) = (clip ?? Tone, true);
        source.Play();
        return source;
    }

    /// <summary>A second of a whole number of waves.</summary>
    private static AudioClip Sine(int hertz, float strength) =>
        new([.. Enumerable.Range(0, 44100).Select(i => (short)(32767 * strength * Math.Sin(i * Math.Tau * hertz / 44100)))], 1, 44100);

    /// <summary>Does what it is told before the sounds move on, as input and messages do.</summary>
    private sealed class Hand : WorldModule
    {
        public Action? Task { get; set; }

        protected override void OnReceive()
        {
            Task?.Invoke();
            Task = null;
        }
    }

    private sealed class Hum : ISampleFeed
    {
        public int SampleRate => 48000;

        public int Passed { get; private set; }

        public void Read(Span<short> into)
        {
            foreach (ref var sample in into)
                sample = (short)(16000 * Math.Sin(Passed++ * Math.Tau / 96));
        }
    }
}
