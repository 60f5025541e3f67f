using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Lobby;
using Sixfold.Game.Social;
using Sixfold.Game.Tests.Profiles;
using Sixfold.Online.Chat;

namespace Sixfold.Game.Tests.Social;

public sealed class ChatPaceTests : ServedTests
{
    [Fact]
    public void Whoever_writes_too_fast_is_told_and_keeps_his_line()
    {
        using var game = Play(NewFolder());
        game.LogIn();
        game.Data.PlayerName = "Ada";
        PlayerBackend.Address = Server.Server.Address;
        var panels = game.World.Content.Load<SceneObject>("Ui/Social/SidePanels")!.Copy(Canvas.Make("Screen").Transform);
        panels.GetInChildren<PlayerProfile>()!.OpenWithChat();
        var chat = panels.GetInChildren<GlobalChatWidget>()!;
        game.Until(() => App.Instance.Get<ChatService>()!.CanChatInChannel("main"));
        for (var line = 0; line <= ChatClient.LinesAtOnce; line++)
        {
            Assert.Equal("", chat.enterField!.Text);
            chat.enterField.Text = $"line {line}";
            chat.ManualSendMessage();
        }

        Assert.Equal($"line {ChatClient.LinesAtOnce}", chat.enterField!.Text);
        game.Until(() => chat.messagesScrollRect.Content.Children.Count == ChatClient.LinesAtOnce + 1);
        Assert.Contains("Not so fast", chat.messagesScrollRect.Content.Children.First().Get<GlobalChatWidgetItem>()!.nameTextField!.Text);
    }

    [Theory]
    [InlineData(false, ChatMessageType.JoinFriendGame, "")]
    [InlineData(true, ChatMessageType.InviteFriend, "1:0:0:")]
    public void Whoever_asks_without_end_is_answered_once_in_a_while(bool isFriend, ChatMessageType type, string fields)
    {
        using var game = PlayerGame.Online(NewFolder(), Server);
        var answers = new Answers();
        using var asker = new ChatClient(answers);
        asker.Connect(Server.Server.Address, Server.LogIn($"asker {isFriend}"), ApplicationSettings.Instance.appVersionChat, 2);
        Until(() => asker.State == ChatState.Connected);
        if (isFriend)
            game.Friends.AddFriend(asker.UserId, FriendStatus.Confirmed, "Rook", 0, true);
        for (var time = 0; time < 100; time++)
            Assert.True(asker.SendPrivate(game.Backend.PlayFabId!, $"{(int)type}:Um9vaw==:3:{fields}"));

        Until(() => answers.Echoes == 100 && answers.Count > 0);
        var end = game.World.Clock.RealNow + 1;
        Until(() => game.World.Clock.RealNow > end);
        Assert.InRange(answers.Count, 25, 45);

        void Until(Func<bool> isDone) => game.Until(() =>
        {
            asker.Service();
            return isDone();
        });
    }

    private sealed class Answers : IChatTarget
    {
        public int Count { get; private set; }

        public int Echoes { get; private set; }

        void IChatTarget.OnPrivateMessage(string sender, string message, string channel)
        {
            if (channel.StartsWith(sender, StringComparison.Ordinal))
                Echoes++;
            else
                Count++;
        }
    }
}
