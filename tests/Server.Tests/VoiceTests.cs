using Sixfold.Online.Voice;

namespace Sixfold.Server.Tests;

public sealed class VoiceTests(TestServer server) : IClassFixture<TestServer>
{
    [Fact]
    public void A_voice_is_heard_by_the_room_over_a_bad_network_and_silence_is_not_sent()
    {
        using var network = new BadNetwork(server.Server.Address.Port) { Trouble = 0.1, Delay = 20 };
        var (speaker, listener) = (new Listener(), new Listener());
        using var speaking = new VoiceClient(speaker);
        using var listening = new VoiceClient(listener);
        speaking.Connect(network.Address, server.LogIn("voice-a"), "1", "elsewhere");
        speaking.Connect(network.Address, server.LogIn("voice-a"), "1", "R_0");
        speaking.SetProperty("VCMT", false);
        Wait.Until(() => speaker.Joined == 1, speaking.Poll);
        listening.Connect(network.Address, server.LogIn("voice-b"), "1", "R_0");
        Wait.Until(() => listener.Joined == 1 && speaking.Players.Count == 2, Poll);
        var heard = listening.Players[0];
        Assert.Equal(speaking.LocalPlayer!.UserId, heard.UserId);
        Assert.Equal(false, heard.Properties["VCMT"]);

        // One second of a 300 Hz tone, pushed and heard 20 milliseconds at a time.
        speaking.IsTransmitting = true;
        var (frame, played) = (new float[VoiceClient.SampleRate / 50], new List<float>());
        var wasSpeaking = false;
        for (var number = 0; number < 75; number++)
        {
            for (var i = 0; i < frame.Length; i++)
                frame[i] = number < 50 ? 0.4f * MathF.Sin((number * frame.Length + i) * 300 * MathF.Tau / VoiceClient.SampleRate) : 0;

            speaking.PushMicrophone(frame);
            Wait.For(0.02, Poll);
            heard.Read(frame);
            played.AddRange(frame);
            wasSpeaking |= heard.IsSpeaking && speaking.LocalPlayer.IsSpeaking;
        }

        Assert.True(wasSpeaking);
        Assert.InRange(LoudShare(played), 0.5, 0.75);
        Wait.Until(() => !heard.IsSpeaking && !speaking.LocalPlayer.IsSpeaking, Poll);
        Assert.Contains(Enumerable.Range(0, 15), _ => !heard.Read(frame));

        void Poll()
        {
            speaking.Poll();
            listening.Poll();
        }

        double LoudShare(List<float> sound) => sound.Chunk(frame.Length).Count(part => Math.Sqrt(part.Average(sample => sample * sample)) is > 0.15 and < 0.45) / 75.0;
    }

    private sealed class Listener : IVoiceTarget
    {
        public int Joined { get; private set; }

        void IVoiceTarget.OnJoinedRoom() => Joined++;
    }
}
