using System.Diagnostics;
using Sixfold.Online.Rooms;
using Sixfold.Online.Voice;
using Sixfold.Online.Wire;

namespace Sixfold.Server.Tests;

[Collection(nameof(Alone))]
public sealed class VoiceTests(TestServer server) : IClassFixture<TestServer>
{
    private const int Frame = VoiceClient.SampleRate / 50;

    [Fact]
    public void A_voice_is_heard_over_a_bad_line_while_both_games_hang_and_silence_is_not_sent() => Alone.Measure(number =>
    {
        using var network = new BadNetwork(server.Server.Address.Port) { Trouble = 0.05, Delay = 20 };
        var (speaker, listener) = (new Listener(), new Listener());
        using var speaking = new VoiceClient(speaker);
        using var listening = new VoiceClient(listener);
        speaking.Connect(network.Address, server.LogIn("voice-a"), "1", "elsewhere");
        speaking.Connect(network.Address, server.LogIn("voice-a"), "1", $"R_{number}");
        speaking.SetProperty("VCMT", false);
        Wait.Until(() => speaker.Joined == 1, speaking.Poll);
        listening.Connect(network.Address, server.LogIn("voice-b"), "1", $"R_{number}");
        Wait.Until(() => listener.Joined == 1 && speaking.Players.Count == 2, Poll);
        var heard = listening.Players[0];
        Assert.Equal(speaking.LocalPlayer!.UserId, heard.UserId);
        Assert.Equal(false, heard.GetProperty("VCMT"));

        // Three seconds of a 300 Hz tone, pushed and heard 20 milliseconds at a time. Nobody polls meanwhile.
        speaking.IsTransmitting = true;
        var (frame, loud) = (new short[Frame], new List<bool>());
        var wasSpeaking = false;
        var start = Stopwatch.GetTimestamp();
        for (var index = 0; index < 175; index++)
        {
            while (Stopwatch.GetElapsedTime(start).TotalSeconds < index * 0.02)
                Thread.Sleep(1);

            for (var i = 0; i < frame.Length; i++)
                frame[i] = index < 150 ? (short)(13000 * MathF.Sin((index * frame.Length + i) * 300 * MathF.Tau / VoiceClient.SampleRate)) : (short)0;

            speaking.PushMicrophone(frame);
            heard.Read(frame);
            loud.Add(Math.Sqrt(frame.Average(sample => (double)sample * sample)) is > 2500 and < 15000);
            wasSpeaking |= heard.IsSpeaking && speaking.LocalPlayer.IsSpeaking;
        }

        Assert.True(wasSpeaking);
        Assert.InRange(loud.Count(isLoud => isLoud), 115, 152);
        Wait.Until(() => !heard.IsSpeaking && !speaking.LocalPlayer.IsSpeaking, Poll);
        for (var i = 0; i < 15; i++)
            heard.Read(frame);

        Assert.All(frame, sample => Assert.Equal(0, sample));

        void Poll()
        {
            speaking.Poll();
            listening.Poll();
        }
    });

    [Fact]
    public void Whoever_is_let_into_no_room_hears_of_it_and_can_try_another()
    {
        var player = new Listener();
        using var client = new VoiceClient(player);
        client.Connect(server.Server.Address, server.LogIn("voice-c"), "1", "no:name");
        Wait.Until(() => player.Refusal == JoinError.BadRequest, client.Poll);
        Assert.Empty(client.Players);

        client.Connect(server.Server.Address, server.LogIn("voice-c"), "1", "A_1");
        Wait.Until(() => player.Joined == 1, client.Poll);
        client.Disconnect();
        Assert.False(client.IsConnected);
        Assert.Null(client.LocalPlayer);
    }

    [Fact]
    public void A_team_is_heard_by_nobody_else()
    {
        using var master = new RoomPlayer(server, "voice-d").Connect().Create("talk");
        using var other = new RoomPlayer(server, "voice-e").Connect().Join("talk");
        master.Client.SetRoomProperties(new Dictionary<string, object?> { ["TM1"] = 0, ["TM2"] = 1 });
        Wait.Until(() => other.Client.CurrentRoom!.Properties.ContainsKey("TM2"), other.Client.Poll);

        var player = new Listener();
        using var client = new VoiceClient(player);
        client.Connect(server.Server.Address, server.LogIn("voice-e"), "1", "talk_0");
        Wait.Until(() => player.Refusal == JoinError.Closed, client.Poll);
        client.Connect(server.Server.Address, server.LogIn("voice-e"), "1", "talk_1");
        Wait.Until(() => player.Joined == 1, client.Poll);
    }

    [Fact]
    public void Who_waits_for_a_team_or_has_left_its_match_does_not_hear_it()
    {
        var (spy, fighter) = (new Listener(), new Listener());
        using var ear = new VoiceClient(spy);
        ear.Connect(server.Server.Address, server.LogIn("voice-f"), "1", "later_0");
        Wait.Until(() => spy.Joined == 1, ear.Poll);

        using var master = new RoomPlayer(server, "voice-g").Connect().Create("later");
        using var other = new RoomPlayer(server, "voice-h").Connect().Join("later");
        master.Client.SetRoomProperties(new Dictionary<string, object?> { ["TM1"] = 0, ["TM2"] = 0 });
        Wait.Until(() => other.Client.CurrentRoom!.Properties.ContainsKey("TM2"), other.Client.Poll);
        Wait.Until(() => !ear.IsConnected, ear.Poll);

        using var client = new VoiceClient(fighter);
        client.Connect(server.Server.Address, server.LogIn("voice-h"), "1", "later_0");
        Wait.Until(() => fighter.Joined == 1, client.Poll);
        Wait.For(0.5, client.Poll);
        Assert.True(client.IsConnected);
        other.Client.Disconnect();
        Wait.Until(() => !client.IsConnected, () =>
        {
            other.Client.Poll();
            master.Client.Poll();
            client.Poll();
        });
    }

    [Fact]
    public void Who_comes_into_a_talk_first_shuts_nobody_out()
    {
        using var liar = new RoomClient(OnlineService.Voice);
        liar.Connect(new RoomConnection([server.Server.Address], server.LogIn("voice-i"), "1"));
        Wait.Until(() => liar.IsReadyToJoin, liar.Poll);
        liar.JoinOrCreateRoom(new RoomOptions { Name = "A PARTY", MaxPlayers = 1, IsOpen = false });
        Wait.Until(() => liar.CurrentRoom is not null, liar.Poll);
        liar.SetRoomOpen(false);

        // Somebody else opens a match that is named like the talk.
        using var stranger = new RoomPlayer(server, "voice-j").Connect().Create("A PARTY");
        var player = new Listener();
        using var client = new VoiceClient(player);
        client.Connect(server.Server.Address, server.LogIn("voice-k"), "1", "A PARTY");
        Wait.Until(() => player.Joined == 1, client.Poll);
        Wait.For(0.5, client.Poll);
        Assert.Equal(2, client.Players.Count);
    }

    private sealed class Listener : IVoiceTarget
    {
        public int Joined { get; private set; }

        public JoinError? Refusal { get; private set; }

        void IVoiceTarget.OnJoinedRoom() => Joined++;

        void IVoiceTarget.OnJoinFailed(JoinError error) => Refusal = error;
    }
}
