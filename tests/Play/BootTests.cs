[assembly: CollectionBehavior(DisableTestParallelization = true)]

namespace Sixfold.Play;

/// <summary>From a double click to the lobby, and what outlives the end of the program.</summary>
[Collection(nameof(Alone))]
public sealed class BootTests
{
    /// <summary>
    /// One player's story: each time something else is lost, and each time the program is killed right after something was earned.
    /// </summary>
    [Fact]
    public void What_a_player_earned_is_there_again_whatever_was_lost()
    {
        using var player = new Player();
        using (var game = player.Start())
        {
            game.Wait("Offer");
            game.Shoot("boot");
            Assert.Equal("Level Tutorial", game.FinishBoot());
            game.Shoot("tutorial");
            Assert.Equal("1500", player.Stored("softCurrency"));
            Assert.StartsWith("Player_", player.Stored("playerName"));
            EarnAndDie(game);
        }

        // The server has forgotten the player, whose first fight is still to come.
        Player.Empty(player.Server);
        using (var game = player.Start())
        {
            Assert.Equal("Level Tutorial", game.FinishBoot());
            Assert.Equal("1750", player.Stored("softCurrency"));
            EarnAndDie(game);
        }

        // No server answers, so the player is told and the program ends.
        using (var game = player.Start("--server", $"127.0.0.1:{player.Port}"))
        {
            game.Wait("Alert");
            game.Shoot("no-server");
            Assert.StartsWith($"127.0.0.1:{player.Port} doesn’t answer", game.Do("read Alert/AlertInfo"));
            game.Do("click Ok");
            game.WaitForEnd();
        }

        // What the server on this machine can't read is kept aside, and nothing else.
        File.WriteAllText(Path.Combine(player.Server, "certificate.pfx"), "noise");
        using (var game = player.Start())
        {
            Assert.Equal("Level Tutorial", game.FinishBoot());
            Assert.Equal("2000", player.Stored("softCurrency"));
            Assert.Equal(["certificate.pfx"], Directory.GetDirectories(player.Server).SelectMany(Directory.GetFiles).Select(Path.GetFileName));

            // A second start on the same folder says so where the player looks.
            using var second = player.Start();
            second.Wait("Alert");
            second.Shoot("second-start");
            Assert.Contains(player.Device, second.Do("read Alert/AlertInfo"));
            second.Do("click Ok");
            second.WaitForEnd(exitCode: 1);
            game.Quit();
        }

        // Once the lessons are done, delete everything on the device but its identity.
        player.SkipLessons();
        Player.Empty(player.Device, "device", "device.last", "server");
        using (var game = player.Start())
        {
            Assert.Equal("Lobby", game.FinishBoot());
            game.Shoot("lobby");
            Assert.Equal("2000", player.Stored("softCurrency"));
            game.Terminate();
        }
    }

    /// <summary>In a place where progress is only written at the end.</summary>
    private static void EarnAndDie(PlayedGame game)
    {
        game.Do("load Farm");
        game.Do("earn 250");
        game.Kill();
    }
}
