namespace Sixfold.Engine.Tests;

/// <summary>Sounds keep their time without any device, so that the game can wait for their ends.</summary>
public sealed class AudioTimeTests
{
    private static readonly AudioClip Second = new(new short[44100], 1, 44100);

    [Theory]
    [InlineData(false, 1f, 0.5f, true, 0.5f)]
    [InlineData(false, 1f, 1.1f, false, 0f)]
    [InlineData(false, 2f, 0.3f, true, 0.6f)]
    [InlineData(false, 0f, 5f, true, 0f)]
    [InlineData(false, float.NaN, 5f, true, 0f)]
    [InlineData(true, 1f, 2.3f, true, 0.3f)]
    public void A_source_stands_where_its_time_says(bool loops, float pitch, float after, bool plays, float at)
    {
        using var test = new TestWorld();
        var source = new SceneObject("Radio").Add<AudioSource>();
        (source.Clip, source.Loop, source.Pitch) = (Second, loops, pitch);
        source.Play();
        // The first frame lets it begin.
        test.Frames(1);

        test.Frames((int)MathF.Round(after * 50));

        Assert.Equal(plays, source.IsPlaying);
        Assert.Equal(at, source.Time, 0.001f);
    }

    [Fact]
    public void A_loop_that_is_switched_off_plays_to_its_end()
    {
        using var test = new TestWorld();
        var source = new SceneObject("Radio").Add<AudioSource>();
        (source.Clip, source.Loop) = (Second, true);
        source.Play();
        test.Frames(70);

        source.Loop = false;
        source.TimeSamples = 22050;
        test.Frames(24);
        Assert.True(source.IsPlaying);

        test.Frames(2);
        Assert.False(source.IsPlaying);
        Assert.Equal(0, source.TimeSamples);
    }

    [Fact]
    public void A_sound_ends_with_its_object_and_another_clip_ends_the_first()
    {
        using var test = new TestWorld();
        var source = new SceneObject("Radio").Add<AudioSource>();
        source.Play();
        Assert.False(source.IsPlaying);

        source.Clip = Second;
        source.Play();
        source.Clip = new AudioClip(new short[100], 1, 44100);
        Assert.False(source.IsPlaying);

        source.Play();
        source.Owner.SetActive(false);
        Assert.False(source.IsPlaying);
        source.Play();
        Assert.False(source.IsPlaying);
    }
}
