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
}
