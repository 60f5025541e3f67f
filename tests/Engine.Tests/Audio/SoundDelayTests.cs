namespace Sixfold.Engine.Tests;

public sealed class SoundDelayTests
{
    [Fact]
    public void Sound_hurries_only_on_a_machine_that_was_never_late()
    {
        var (preferences, chosen) = (new Preferences(null), new List<bool>());
        var now = 0.0;
        // One late moment begins the count anew.
        var first = Start();
        Play(first, 15, 3);
        Play(first, 1, 15);
        Play(first, 19, 3);
        Start();
        Play(first, 1, 3);
        Assert.Equal([false, false], chosen);

        var quick = Start();
        Assert.True(chosen[^1]);
        // Late, but in time for the ear: only the next start is careful.
        Assert.False(quick.Update(15, now));
        Assert.Equal(3, chosen.Count);
        Assert.True(quick.Update(25, now));
        Assert.False(quick.Update(25, now));
        Start();
        Assert.Equal([false, false, true, false, false], chosen);

        SoundDelay Start() => new(preferences, isShort =>
        {
            chosen.Add(isShort);
            return true;
        });

        void Play(SoundDelay delay, int minutes, float lateness)
        {
            for (var i = 0; i < minutes * 60; i++)
                delay.Update(i == 0 ? lateness : 3, now++);
        }
    }
}
