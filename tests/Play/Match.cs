using System.Globalization;

namespace Sixfold.Play;

/// <summary>From the first search through a match and back, compared with what becomes of the profile.</summary>
internal sealed class Match(Player player, PlayedGame game)
{
    public void Play()
    {
        SearchAndLookAround();
        var before = Profile.Of(player);
        game.Wait("AmmoContent", 60);
        game.Do("gone SearchMatchDialog");
        game.Shoot("match-begin");
        new Newcomer(game).TakeInHand("MP5", "4");
        game.Shoot("match-first-gun");
        new Newcomer(game).Fight(seconds: 5);
        DieAndComeBack();
        Win();
        var (kills, rating) = ReadResult();
        var (paid, card) = TakeReward();

        game.Wait("LobbyScreen", 60);
        Assert.Equal("Lobby", game.Do("scene"));
        var after = Profile.Of(player);
        // The card may have held cash as well.
        Assert.Contains(after.Cash - before.Cash, (int[])[paid, paid + card]);
        Assert.Equal((before.Kills + kills, before.Rating + rating), (after.Kills, after.Rating));
        Assert.Equal((before.Matches + 1, before.Wins + 1, before.Losses), (after.Matches, after.Wins, after.Losses));
        Assert.True(kills > 0 && rating > 0 && paid > 0 && after.Deaths > before.Deaths);

        new Offers(player, game).Answer();
        Hands.Click(game, "Profile");
        game.Wait("StatsScreen");
        Assert.Equal((after.Kills, after.Deaths, after.Wins), (Read("KillsStats/Value"), Read("DeathsStats/Value"), Read("WinsStats/Value")));
        game.Shoot("match-statistics");
    }

    /// <summary>A search can be cancelled, and goes on while the player looks around.</summary>
    private void SearchAndLookAround()
    {
        game.Wait("CancelSearch");
        game.Do("gone Play");
        Hands.Click(game, "CancelSearch");
        game.Do("gone SearchingMatchWidget");
        game.Wait("Play");
        TryWeapon();
        Hands.Click(game, "Play");
        // The player's own face is the first.
        game.Wait("Taken");
        game.Shoot("search");

        Hands.Click(game, "SettingsTab");
        game.Wait("Blood");
        game.Shoot("settings");
        // Whatever is open gives way to the match.
        Hands.Click(game, "ArsenalTab");
        game.Wait("ArsenalScreen");
        game.Do("hurry");
    }

    /// <summary>The one in the fighter's hand opens at a touch.</summary>
    private void TryWeapon()
    {
        Hands.Click(game, "ItemRight");
        game.Wait("RangeTab");
        Hands.Click(game, "RangeTab");
        game.Wait("LobbyHands");
        game.Do("sleep 0.5");
        game.Shoot("lobby-range");
        Hands.Click(game, "ToLobby");
        game.Wait("Play");
    }

    private void DieAndComeBack()
    {
        Until("He doesn't die.", () => game.Do("decide loss") == "done");
        game.Wait("KillerName");
        game.Shoot("match-death");
        Assert.NotEmpty(game.Do("read KillerName"));
        game.Wait("Respawn");
        Hands.Strike("space");
        game.Do("gone KillerName");
        game.Wait("AmmoContent");
    }

    /// <summary>Whatever the bots do, as only a win leads to the reward. Time runs out once he leads: on a slow machine it would before.</summary>
    private void Win()
    {
        Until("He doesn't get ahead.", () =>
        {
            game.Do("decide win");
            return Read("OwnPoints") >= Read("OtherPoints") + 3;
        });
        Hands.Press("Tab");
        game.Wait("Standings");
        game.Shoot("match-standings");
        Assert.True(Read("Row1/Kills") > 0);
        Hands.Release("Tab");
        game.Do("gone Standings");
        game.Do("hurry");
        Until("The match doesn't end.", () =>
        {
            game.Do("decide win");
            return game.IsThere("Result");
        });
    }

    private (int Kills, int Rating) ReadResult()
    {
        game.Wait("Victory");
        game.Do("sleep 3");
        game.Shoot("match-fighters");
        Hands.Click(game, "Continue");
        game.Wait("Added");
        var (told, since) = (0, DateTime.UtcNow);
        Until("The points don't end.", () =>
        {
            if (Read("Added") is var now && now != told)
                (told, since) = (now, DateTime.UtcNow);
            return DateTime.UtcNow - since > TimeSpan.FromSeconds(3);
        });
        game.Shoot("match-rank");
        var kills = Read("Row1/Kills");
        Hands.Click(game, "Continue");
        return (kills, told);
    }

    private (int Paid, int Card) TakeReward()
    {
        game.Wait("Card");
        game.Do("sleep 2");
        Hands.Click(game, "Card");
        game.Wait("PackCount");
        var card = Read("PackCount");
        game.Wait("Take");
        game.Do("sleep 0.5");
        game.Shoot("match-reward");
        var paid = Read("Plain/RewardCount");
        Hands.Click(game, "Take");
        return (paid, card);
    }

    private void Until(string complaint, Func<bool> isDone)
    {
        for (var end = DateTime.UtcNow.AddSeconds(180); !isDone(); Thread.Sleep(200))
            game.Demand(end, complaint);
    }

    private int Read(string name) => int.Parse(game.Do($"read {name}").TrimStart('+', 'x'), CultureInfo.InvariantCulture);
}
