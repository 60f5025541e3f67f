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
        using var manager = new WindowManager();
        using var player = new Player();
        using var friend = new Player();
        player.SkipLessons();
        friend.SkipLessons();
        using var first = player.Start();
        // Before the other starts, who would have the server if he were faster.
        Party.EnterLobby(first.Do);
        using var second = friend.Start("--port", $"{player.Port}");
        Party.EnterLobby(second.Do);
        first.Do($"hum {Tone}");
        first.Do("click Party");
        first.Wait("TeamLobbyScreen");
        Party.Invite(first.Do, second.Do, friend.Stored("playerName"));

        // Both options are off at first: he turns his microphone on, and she wants to hear him.
        first.Wait("Voice");
        Assert.InRange(Hear(second, "party-silent"), 0, 0.02);
        first.Do("click Team/Voice");
        second.Do("click Team/Voice");
        Assert.InRange(Hear(second, "party-talk"), 0.1, 1);
        second.Shoot("party");

        Assert.False(second.IsThere("StartMatch"));
        // She looks at something else while she waits for him.
        Hands.Minimise(second);
        first.Do("click StartMatch");
        second.Wait("AmmoContent", 90);
        Hands.Restore(second);
        first.Kill();
        // What ended the match is said in front of the party that he comes back to.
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
