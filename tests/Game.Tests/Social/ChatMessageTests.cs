using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Social;
using Sixfold.Game.Tests.Profiles;

namespace Sixfold.Game.Tests.Social;

public sealed class ChatMessageTests : IDisposable
{
    private const string Rook = "Um9vaw==";

    private readonly PlayerGame game = new();

    private static ChatService Chat => App.Instance.Get<ChatService>()!;

    public void Dispose() => game.Dispose();

    [Theory]
    [InlineData("1:r:" + Rook + ":<b>10:30</b>", "Rook <b>10:30</b>")]
    [InlineData("1:r:" + Rook + ":", "Rook ")]
    [InlineData("1:other:" + Rook + ":hello", null)]
    [InlineData("1: :" + Rook + ":hello", null)]
    [InlineData("1:r:Rook!:hello", null)]
    [InlineData("1:r://///w==:hello", null)]
    [InlineData("1:r:hello", null)]
    [InlineData("one:r:" + Rook + ":hello", null)]
    [InlineData("hello", null)]
    public void A_line_is_heard_as_it_was_typed_and_only_from_its_writer(string text, string? heard)
    {
        var lines = new List<string>();
        Chat.AddPublishMessageListener("main", (_, name, line) => lines.Add($"{name} {line}"));
        Chat.ReceiveMessage("r", text, "main");
        Assert.Equal(heard is null ? [] : [heard], lines);
    }

    [Theory]
    [InlineData("2:" + Rook + ":3:2:0:1:", true)]
    [InlineData("2:" + Rook + ":3:2:0:1", false)]
    [InlineData("2:" + Rook + ":x:2:0:1:", false)]
    public void An_incomplete_request_is_none(string text, bool isOne)
    {
        Chat.ReceiveMessage("r", text, null);
        var friend = UserDBManager.userFriends.GetFriendRecord("r", false);
        Assert.Equal(isOne ? ("Rook", 3, 2, true) : default, friend is null ? default : (friend.friendName, friend.friendAvaId, friend.onlineStatus, friend.joinGameDisabled));
    }

    [Fact]
    public void Nobody_writes_what_nobody_takes()
    {
        foreach (var kind in Enum.GetValues<ChatMessageType>().Except([ChatMessageType.None]))
            Chat.CreateMessage(kind, null, []);
        var next = Enum.GetValues<ChatMessageType>().Max() + 1;
        Assert.Contains($"{next}", Assert.Throws<ArgumentOutOfRangeException>(() => Chat.SendPrivate(next, "rook")).Message);
        // A newer program may know more kinds.
        Chat.ReceiveMessage("r", $"{(int)next}:{Rook}:3:", null);
    }

    [Fact]
    public void A_name_with_a_colon_travels_whole()
    {
        game.Data.PlayerName = "A:B";
        var text = Chat.CreateMessage(ChatMessageType.AddToLobby, null, ["id", "Ten:4", 7, 1200]);
        var fields = new ChatMessageReader(text);
        Assert.True(fields.Int(out var type) && fields.Name(out var name) && name == "A:B");
        Assert.Equal((13, "id", "Ten:4"), (type, fields.Text(), fields.Text()));
        Assert.Equal("7:1200:", fields.Rest);
    }
}
