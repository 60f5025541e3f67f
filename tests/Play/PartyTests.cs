using System.Numerics;
using System.Runtime.InteropServices;

namespace Sixfold.Play;

/// <summary>Two friends in two programs, of which the first serves both. Orders click for them: they share one screen.</summary>
public sealed class PartyTests
{
    private const int Tone = 440;

    [Fact]
    public void Friends_gather_talk_and_one_leads_on_when_the_other_is_gone_with_his_server()
    {
        using var player = new Player();
        using var friend = new Player();
        Prepare(player);
        Prepare(friend);
        using var first = EnterLobby(player.Start());
        using var second = EnterLobby(friend.Start("--port", $"{player.Port}"));
        first.Do($"hum {Tone}");

        first.Do("click Party");
        first.Wait("TeamLobbyScreen");
        Befriend(first, second, friend.Stored("playerName"));
        first.Do("click FriendRow/Menu");
        first.Do("click FriendPopup/Invite");
        Accept(second);
        second.Wait("TeamLobbyScreen");

        // Both options are off at first: he turns his microphone on, and she wants to hear him.
        first.Wait("Voice");
        Assert.InRange(Hear(second, "party-silent"), 0, 0.02);
        first.Do("click Team/Voice");
        second.Do("click Team/Voice");
        Assert.InRange(Hear(second, "party-talk"), 0.1, 1);
        second.Shoot("party");

        Assert.False(second.IsThere("StartMatch"));
        first.Kill();
        second.Wait("StartMatch");
        second.Do("click StartMatch");
        second.Wait("AmmoContent");
        second.Quit();
    }

    /// <summary>Past the first fight.</summary>
    private static void Prepare(Player player)
    {
        using var game = player.Start("--match", "Farm", "--offline");
        game.Wait("AmmoContent", 120);
        game.Quit();
    }

    private static PlayedGame EnterLobby(PlayedGame game)
    {
        game.FinishBoot();
        game.Wait("LobbyScreen");
        // Offers greet only who has played.
        game.Do("sleep 2");
        while (game.IsThere("OfferClose"))
        {
            game.Do("click OfferClose");
            game.Do("sleep 1");
        }

        return game;
    }

    private static void Befriend(PlayedGame asking, PlayedGame asked, string name)
    {
        asking.Do("click FindPlayer");
        asking.Wait("SearchFriendDialog");
        asking.Do($"type {name}");
        asking.Do("key Enter");
        asking.Wait("FoundName");
        asking.Do("click Ask");
        Accept(asked);
        asking.Do("click AlertDialog/Ok");
        asking.Do("gone AlertDialog");
        asking.Do("click SearchFriendDialog/Close");
        asking.Wait("FriendRow");
    }

    private static void Accept(PlayedGame game)
    {
        game.Wait("NotificationDialog/Positive");
        game.Do("click NotificationDialog/Positive");
    }

    /// <summary>How strong the tone is in what is heard there, 0 to 1.</summary>
    private static double Hear(PlayedGame game, string name)
    {
        const int Header = 44;
        var file = Path.Combine(game.Data, name + ".wav");
        game.Do($"record {file}");
        game.Do("sleep 3");
        game.Do("record");
        var sound = MemoryMarshal.Cast<byte, float>(File.ReadAllBytes(file).AsSpan(Header));

        // Left and right in turn. The second half, when the first clicks have died away.
        var tone = Complex.Zero;
        for (var i = sound.Length / 4 * 2; i < sound.Length; i += 2)
            tone += sound[i] * Complex.FromPolarCoordinates(1, i / 2 * Tone * Math.Tau / 44100);
        return tone.Magnitude / (sound.Length / 8.0);
    }
}
