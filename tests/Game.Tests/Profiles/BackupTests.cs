using Sixfold.Game.Data;
using Sixfold.Game.Players;
using Sixfold.Game.Tests.Lobby;
using Sixfold.Game.Ui;
using Sixfold.Server.Tests;
using Wait = Sixfold.Server.Tests.Wait;

namespace Sixfold.Game.Tests.Profiles;

/// <summary>An older copy has taken the place of what this device had written last.</summary>
public sealed class BackupTests : TwoDeviceTests
{
    /// <summary>
    /// The player has won at a friend's, and then as much at home with the older copy. By numbers alone one would look like the other.
    /// </summary>
    [Theory]
    [Provokes("its last good copy takes its place")]
    [InlineData("the folder", 2)]
    [InlineData("the database", 2)]
    [InlineData("the good copy", 1)]
    public void What_an_older_copy_lacks_is_kept_when_the_player_comes_back_to_where_he_won_it(string older, int lacking)
    {
        var friends = new TestServer();
        Wait.For(friends.InitializeAsync);
        PlayAt(Server, matches: 1);
        var backup = NewFolder();
        Copy(Desktop, backup);
        if (older == "the good copy")
        {
            // Made before the last match, and the program never came to its end.
            using var game = Start(Desktop, friends);
            Play(game, matches: 2);
            game.Upload();
            Copy(game.Kill(), backup);
        }
        else
        {
            PlayAt(friends, matches: 2);
        }

        if (older != "the database")
            Copy(backup, Desktop);
        else
            File.Copy(Path.Combine(backup, "user.db"), Path.Combine(Desktop, "user.db"), overwrite: true);
        if (older == "the good copy")
            File.WriteAllText(Path.Combine(Desktop, "user.db"), "noise");

        PlayAt(Server, matches: 3);
        using (var game = Start(Desktop, friends))
        {
            Assert.Equal(6 - lacking, game.User.totalGamePlayCount);
            var kept = Assert.Single(KeptCopies.Untold);
            Assert.Equal((lacking, false), (kept.Loss.Matches, kept.IsFromHere));
            Assert.StartsWith("What counts now is this device’s game.", ProfileNews.Describe(LocaleService.Current!));
        }

        Wait.For(friends.DisposeAsync);
    }

    /// <summary>Otherwise each start would add to what the profile has to carry.</summary>
    [Fact]
    public void The_file_written_last_goes_on_with_its_count()
    {
        var places = new HashSet<string>();
        for (var start = 0; start < 3; start++)
        {
            PlayAt(Server, matches: 1);
            using var game = Start(Desktop);
            places.Add(UserDeviceTable.Place);
        }

        Assert.Single(places);
    }

    [Fact]
    public void Who_put_back_a_copy_from_before_the_sign_in_signs_in_again_and_has_his_profile()
    {
        using (var game = Start(Desktop))
            game.Upload();
        var backup = NewFolder();
        Copy(Desktop, backup);
        ShareAccount("rook");
        PlayEvening(Laptop);
        Copy(backup, Desktop);
        using (var game = Start(Desktop))
        {
            Assert.Equal(ProfileStage.Guest, ProfileState.Current.Stage);
            AccountTests.SignIn(game, "secret");
            game.Until(() => ProfileState.Current.Stage != ProfileStage.Guest);
        }

        Assert.Equal(MoneyOn(Laptop), MoneyOn(Desktop));
    }

    private void PlayAt(TestServer server, int matches)
    {
        using var game = Start(Desktop, server);
        Play(game, matches);
        game.Upload();
    }
}
