using Sixfold.Game.Match;

namespace Sixfold.Game.Tests.Match;

public sealed class PlayerFormTests
{
    /// <summary>Bots of a form win as many fights as they lose against a person who is as good.</summary>
    [Theory]
    [InlineData(-50)]
    [InlineData(0)]
    [InlineData(60)]
    public void It_finds_how_good_a_person_is_and_follows_when_he_gets_better(int skill)
    {
        var form = 0;
        foreach (var now in (int[])[skill, skill + 25])
        {
            for (var i = 0; i < 30; i++)
            {
                var kills = (int)MathF.Round(20 / (1 + MathF.Exp((form - now) / 40f)));
                form = PlayerForm.After(form, kills, 20 - kills);
            }
            // The form stays a little below the person's skill, since people are to win more fights than they lose.
            Assert.InRange(form, now - 30, now);
        }
    }

    [Fact]
    public void It_has_an_end_and_needs_a_fight()
    {
        Assert.Equal((100, -100, 12), (PlayerForm.After(90, 60, 0), PlayerForm.After(-90, 0, 60), PlayerForm.After(12, 0, 0)));
        Assert.Equal((0, 100), (PlayerForm.Read("best"), PlayerForm.Read(int.MaxValue)));
    }
}
