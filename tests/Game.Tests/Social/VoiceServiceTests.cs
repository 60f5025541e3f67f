using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Services;
using Sixfold.Game.Social;
using Sixfold.Game.Tests.Players;

namespace Sixfold.Game.Tests.Social;

[Collection(nameof(Alone))]
public sealed class VoiceServiceTests(PatientServer server) : IClassFixture<PatientServer>
{
    private static VoiceService Voice => App.Instance.Get<VoiceService>()!;

    private static GameSettings Settings => GameSettings.Instance;

    [Fact]
    public void A_team_hears_who_wants_to_be_heard_and_the_other_team_does_not()
    {
        using var players = new OnlinePlayers(server, 3);
        var ids = players.All.Select(player => player.Do(game => game.Backend.PlayFabId!)).ToArray();
        players.First.Do(_ => Platforms.Microphone = new PlayedMicrophone(440));
        for (var i = 0; i < 3; i++)
            players.All[i].Do(_ => Voice.ConnectNow(i < 2 ? "R_0" : "R_1"));
        players.Until(game => Voice.FindSpeaker(game.Backend.PlayFabId) is not null
            && ids.Take(2).All(id => Voice.FindSpeaker(id) is not null == (game.Backend.PlayFabId != ids[2])));

        // Both options are off at first: a player isn't heard without turning the microphone on, nor by others who don't want to hear.
        Assert.True(players.First.Do(_ => Voice.GetMute(ids[0], out var isOwn) && isOwn));
        Assert.True(players.Second.Do(_ => Voice.GetMute(ids[0], out var isOwn) && !isOwn && Voice.FindSpeaker(ids[0])!.IsMuted));
        // The player needn't enter another room to hear the others.
        foreach (var hears in (bool[])[true, false])
        {
            players.Second.Do(_ => Settings.IsSpeakersEnabled = hears);
            players.Until(game => game.Backend.PlayFabId != ids[1] || Voice.FindSpeaker(ids[0])!.IsMuted != hears);
        }
        players.Second.Do(_ => Voice.SetMute(ids[0], false));
        players.Until(game => game.Backend.PlayFabId == ids[2] || Voice.GetMute(ids[0], out _));

        players.First.Do(_ => Voice.SetMute(ids[0], false));
        players.Until(game => game.Backend.PlayFabId == ids[2] || (Voice.FindSpeaker(ids[0])!.IsPlaying && !Voice.GetMute(ids[0], out _)));
        Assert.True(players.First.Do(_ => Settings.IsMicrophoneEnabled));
        Assert.Null(players.All[2].Do(_ => Voice.FindSpeaker(ids[0])));

        // The option's own switch works meanwhile.
        players.First.Do(_ => Settings.IsMicrophoneEnabled = false);
        players.Until(game => game.Backend.PlayFabId == ids[2] || (Voice.GetMute(ids[0], out _) && !Voice.FindSpeaker(ids[0])!.IsPlaying));

        // Players whom the player has silenced, or wants to hear, stay so in the next room, whatever the option says.
        foreach (var isSilenced in (bool[])[true, false])
        {
            players.Second.Do(_ =>
            {
                Settings.IsSpeakersEnabled = isSilenced;
                Voice.SetMute(ids[0], isSilenced);
            });
            players.First.Do(_ => Voice.Disconnect());
            players.Until(_ => Voice.FindSpeaker(ids[0]) is null);
            Assert.Equal((false, ""), players.First.Do(_ => (Voice.IsConnected, Voice.GetLocalUserID)));
            players.First.Do(_ => Voice.ConnectNow(""));
            players.Until(game => game.Backend.PlayFabId == ids[2] || Voice.FindSpeaker(ids[0]) is not null);
            Assert.Equal(isSilenced, players.Second.Do(_ => Voice.FindSpeaker(ids[0])!.IsMuted));
        }
    }

    [Fact]
    public void Without_a_headset_the_player_stays_silent_and_is_told_why()
    {
        using var players = new OnlinePlayers(server, 1);
        var alerts = 0;
        players.First.Do(game =>
        {
            Platforms.Microphone = new PlayedMicrophone(440) { HasHeadset = false };
            App.Instance.Subscribe(NotificationType.ShowAlert, (_, _) => alerts++);
            Settings.IsMicrophoneEnabled = true;
            Voice.ConnectNow("alone");
        });
        players.Until(game => Voice.FindSpeaker(game.Backend.PlayFabId) is not null);
        Assert.Equal((true, true), players.First.Do(game => (Voice.GetMute(game.Backend.PlayFabId, out _), Settings.IsMicrophoneEnabled)));
        players.First.Do(game => Voice.SetMute(game.Backend.PlayFabId!, false));
        Assert.Equal((true, false), players.First.Do(game => (Voice.GetMute(game.Backend.PlayFabId, out _), Settings.IsMicrophoneEnabled)));
        Assert.InRange(alerts, 1, 2);
    }

    [Fact]
    public void A_microphone_that_is_pulled_out_and_comes_back_is_taken_up_again()
    {
        using var players = new OnlinePlayers(server);
        var id = players.First.Do(game => game.Backend.PlayFabId!);
        var microphone = new PlayedMicrophone(440);
        players.First.Do(_ => Platforms.Microphone = microphone);
        players.Together(_ => Voice.ConnectNow("talk"));
        players.Until(_ => Voice.FindSpeaker(id) is not null);
        players.First.Do(_ => Voice.SetMute(id, false));
        foreach (var isThere in (bool[])[true, false, true])
        {
            microphone.HasHeadset = isThere;
            players.Until(_ => Voice.FindSpeaker(id)!.IsPlaying == isThere && Voice.FindSpeaker(id)!.IsSilent != isThere);
        }
    }

    [Fact]
    public void Who_allows_the_microphone_while_he_talks_is_heard_from_then_on()
    {
        using var players = new OnlinePlayers(server);
        var id = players.First.Do(game => game.Backend.PlayFabId!);
        players.First.Do(_ => Platforms.Microphone = new PlayedMicrophone(440) { IsGranted = false });
        players.Together(_ => Voice.ConnectNow("talk"));
        players.Until(_ => Voice.FindSpeaker(id) is not null);
        players.First.Do(_ =>
        {
            Platforms.Microphone.Grant();
            Voice.SetMute(id, false);
        });
        players.Until(_ => Voice.FindSpeaker(id)!.IsPlaying);
    }
}
