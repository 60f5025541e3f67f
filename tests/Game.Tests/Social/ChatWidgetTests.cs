using System.Numerics;
using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Lobby;
using Sixfold.Game.Social;
using Sixfold.Game.Tests.Profiles;

namespace Sixfold.Game.Tests.Social;

public sealed class ChatWidgetTests : IDisposable
{
    private readonly PlayerGame game = new();
    private readonly PlayerProfile panel;
    private readonly GlobalChatWidget chat;

    public ChatWidgetTests()
    {
        var panels = game.World.Content.Load<SceneObject>("Ui/Social/SidePanels")!.Copy(Canvas.Make("Screen").Transform);
        (panel, chat) = (panels.GetInChildren<PlayerProfile>()!, panels.GetInChildren<GlobalChatWidget>()!);
        game.World.Module<PlayerBackend>().AccountId = "me";
        game.Frames(60);
    }

    private IEnumerable<GlobalChatWidgetItem> Rows => chat.messagesScrollRect.Content.Children.Select(row => row.Get<GlobalChatWidgetItem>()!);

    public void Dispose() => game.Dispose();

    [Fact]
    public void Whoever_opens_the_chat_sees_the_last_fifty_lines_and_those_that_come()
    {
        for (var line = 0; line < 60; line++)
            Say("rook", $"3[:]{line}");
        Assert.Empty(Rows);
        Open();
        Assert.Same(chat.enterField!.Owner, game.World.Module<PointerModule>().Focused);
        Assert.Equal(Enumerable.Range(10, 50).Select(line => $"{line}"), Words());
        Say("me", "3[:]mine");
        Assert.Equal((50, "mine"), (Rows.Count(), Words().Last()));
        panel.Close();
        game.Frames(30);
        Assert.Empty(Rows);
        Open();
        Assert.Equal("mine", Words().Last());
    }

    [Fact]
    public void The_last_lines_which_come_again_with_another_account_stand_there_once()
    {
        Say("rook", "3[:]hello");
        game.World.Module<PlayerBackend>().AccountId = "me too";
        GlobalChatStaticListener.Init(App.Instance.Get<ChatService>()!);
        Say("rook", "3[:]hello");
        Open();
        Assert.Equal(["hello"], Words());
    }

    [Fact]
    public void A_line_stands_there_as_it_was_typed_with_what_can_be_done_about_its_writer()
    {
        game.Friends.AddFriend("wren", FriendStatus.Confirmed, "Wren", 0, true);
        Open();
        Say("rook", "3[:]<b>[:]</b>\n10:30");
        Say("wren", new string('x', 300));
        Say("me", "3[:]fine");
        Assert.Equal(["<b>[:]</b> 10:30", new string('x', 200), "fine"], Words());
        Assert.Equal([true, false, false], Rows.Select(row => row.userButton!.IsActive));
        game.Friends.AddFriend("rook", FriendStatus.WaitFriendConfirmation, "rook", 0, true);
        Assert.DoesNotContain(Rows, row => row.userButton!.IsActive);
    }

    [Fact]
    public void A_mark_leads_to_the_words_of_friends_until_they_are_seen()
    {
        game.Friends.AddFriend("wren", FriendStatus.PlayerConfirmed, "Wren", 0, true);
        chat.newWords = new SceneObject("Mark");
        Say("wren", "3[:]said before");
        game.Frames(360);
        Say("rook", "3[:]hello");
        Assert.False(chat.newWords.IsActive);
        Say("wren", "3[:]where are you?");
        Assert.True(chat.newWords.IsActive);
        Open();
        Say("wren", "3[:]there you are");
        Assert.False(chat.newWords.IsActive);
    }

    [Fact]
    public void What_cannot_be_sent_stays_in_the_field()
    {
        Open();
        chat.enterField!.Text = "hello";
        chat.ManualSendMessage();
        Assert.Equal("hello", chat.enterField.Text);
        Assert.Contains("wasn’t sent", Rows.Single().nameTextField!.Text);
    }

    [Fact]
    public void The_last_line_stays_in_sight_when_the_window_gets_lower()
    {
        game.World.Module<CameraModule>().PixelSize = new Vector2(1280, 1024);
        for (var line = 0; line < 20; line++)
            Say("rook", $"3[:]{line}");
        Open();
        game.World.Module<CameraModule>().PixelSize = new Vector2(2560, 1080);
        game.Frames(30);
        var scroll = chat.messagesScrollRect;
        Assert.True(scroll.Content.Size.Y > scroll.Viewport.Size.Y);
        Assert.Equal(0, scroll.NormalizedPosition.Y, 0.01f);
    }

    private void Open()
    {
        panel.OpenWithChat();
        game.Frames(30);
    }

    private IEnumerable<string> Words() => Rows.Select(row => row.messageTextField!.Text);

    private static void Say(string from, string line) => App.Instance.Get<ChatService>()!.OnPublishChatMessage(from, from, line, "main");
}
