using System.Numerics;
using System.Runtime.InteropServices;

namespace Sixfold.Play;

/// <summary>
/// Two friends in two programs, the first of which has the server for both. Orders do the clicks, since both share one screen.
/// </summary>
[Collection(nameof(Alone))]
public sealed class PartyTests
{
    private const int Tone = 440;

    [Fact]
    public void Friends_gather_talk_and_one_leads_on_when_the_other_is_gone_with_his_server()
    {
        using var manager = new WindowManager();
        using var player = new Player();
        using var friend = new Player();
        player.SkipLessons();
        friend.SkipLessons();
        using var first = player.Start();
        // Wait before starting the other program, or that one might get the server.
        Party.EnterLobby(first.Do);
        using var second = friend.Start("--port", $"{player.Port}");
        Party.EnterLobby(second.Do);
        first.Do($"hum {Tone}");
        first.Do("click Party");
        first.Wait("TeamLobbyScreen");
        Party.Invite(first.Do, second.Do, friend.Stored("playerName"));

        // Both options are off at first: the first player turns the microphone on, and the second wants to hear it.
        first.Wait("Voice");
        Assert.False(IsHeard(second, "party-silent"));
        first.Do("click Team/Voice");
        second.Do("click Team/Voice");
        for (var end = DateTime.UtcNow.AddMinutes(1); !IsHeard(second, "party-talk");)
            second.Demand(end, "The friend isn't heard.");
        second.Shoot("party");

        Assert.False(second.IsThere("StartMatch"));
        // The second player minimises the window while waiting for the first.
        Hands.Minimise(second);
        first.Do("click StartMatch");
        second.Wait("AmmoContent", 90);
        Hands.Restore(second);
        first.Kill();
        // The reason for the match's end is told in front of the party's screen, to which the player returns.
        second.Wait("AlertDialog", 60);
        second.Do("click AlertDialog/Ok");
        second.Wait("StartMatch");
        second.Do("click StartMatch");
        second.Wait("AmmoContent");
        second.Quit();
    }

    /// <summary>Whether the friend's tone is heard there for half a second in all: programs that have to wait cut it to pieces.</summary>
    private static bool IsHeard(PlayedGame game, string name)
    {
        const int Header = 44, Rate = 44100, Piece = Rate / 20, Enough = 10;
        var file = Path.Combine(game.Data, name + ".wav");
        game.Do($"record {file}");
        game.Do("sleep 3");
        game.Do("record");
        var sound = MemoryMarshal.Cast<byte, float>(File.ReadAllBytes(file).AsSpan(Header));

        // Left and right in turn. A piece counts when the tone is most of it.
        var heard = 0;
        for (var start = 0; start + (2 * Piece) <= sound.Length; start += 2 * Piece)
        {
            var (tone, power) = (Complex.Zero, 0.0);
            for (var i = 0; i < Piece; i++)
            {
                var sample = sound[start + (2 * i)];
                tone += sample * Complex.FromPolarCoordinates(1, i * Tone * Math.Tau / Rate);
                power += sample * sample;
            }

            var strength = 2 * tone.Magnitude / Piece;
            if (strength > 0.01 && strength * strength * Piece > power)
                heard++;
        }

        return heard >= Enough;
    }
}
