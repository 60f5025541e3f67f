using System.Numerics;
using System.Runtime.InteropServices;

namespace Sixfold.Play;

/// <summary>
/// Two friends in two programs, the first of which has the server for both. Orders do the clicks, since both share one screen.
/// </summary>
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
        Assert.InRange(Hear(second, "party-silent"), 0, 0.02);
        first.Do("click Team/Voice");
        second.Do("click Team/Voice");
        Assert.InRange(Hear(second, "party-talk"), 0.05, 1);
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

    /// <summary>How strong the tone is in what is heard there, 0 to 1.</summary>
    private static double Hear(PlayedGame game, string name)
    {
        const int Header = 44, Tenth = 2 * 4410;
        var file = Path.Combine(game.Data, name + ".wav");
        game.Do($"record {file}");
        game.Do("sleep 3");
        game.Do("record");
        var sound = MemoryMarshal.Cast<byte, float>(File.ReadAllBytes(file).AsSpan(Header));

        // Tenths of a second, left and right in turn: a voice may skip a little now and then.
        var strengths = new List<double>();
        for (var start = 0; start + Tenth <= sound.Length; start += Tenth)
        {
            var tone = Complex.Zero;
            for (var i = 0; i < Tenth; i += 2)
                tone += sound[start + i] * Complex.FromPolarCoordinates(1, i / 2 * Tone * Math.Tau / 44100);
            strengths.Add(tone.Magnitude / (Tenth / 4.0));
        }

        return strengths.Order().ElementAt(strengths.Count / 2);
    }
}
