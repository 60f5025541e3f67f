using Sixfold.Game.Match;

namespace Sixfold.Game.Tests.Match;

public sealed class PlayerGameInfoTests
{
    [Fact]
    public void Whatever_another_client_calls_itself_stays_in_one_short_line()
    {
        var known = new PlayerGameInfo();
        Assert.True(known.Deserialize(new PlayerGameInfo { name = "Ann\nkilled " + new string('x', 5000) }.Serialize()));
        Assert.Equal("Ann killed " + new string('x', 53), known.name);
        Assert.True(known.Deserialize(new PlayerGameInfo().Serialize()));
        Assert.Null(known.name);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Everything_in_a_record_arrives_in_its_place(bool firstFlag)
    {
        // Each place has a value of its own, and one flag another than the next.
        var flag = !firstFlag;
        object?[] sent = [.. new PlayerGameInfo().Serialize().Select((sample, place) => sample switch
        {
            bool => flag = !flag,
            int => place + 1,
            object?[] => new object?[] { place + 1 },
            _ => (object)$"text {place}",
        })];
        var known = new PlayerGameInfo();
        Assert.True(known.Deserialize(sent));
        Assert.Equal(sent, known.Serialize());
    }

    /// <summary>The master sends his record anew as a bot takes his place, and no higher rank than older programs know.</summary>
    [Theory]
    [InlineData(16, 16, 16)]
    [InlineData(16, 4, 4)]
    [InlineData(4, 16, 10)]
    public void Whoever_has_left_keeps_his_rank_in_the_standings(int known, int sent, int shown)
    {
        var info = new PlayerGameInfo { rank = known };
        Assert.True(info.Deserialize(new PlayerGameInfo { rank = sent }.Serialize()));
        Assert.Equal(shown, info.rank);
    }

    [Fact]
    public void Victims_who_name_ever_other_weapons_spoil_nobodys_record()
    {
        var killer = new PlayerGameInfo();
        for (var weapon = 1; weapon <= 200; weapon++)
            killer.AddKill(weapon);
        var known = new PlayerGameInfo();
        Assert.True(known.Deserialize(killer.Serialize()));
        Assert.Equal(200, known.killCount);
    }
}
