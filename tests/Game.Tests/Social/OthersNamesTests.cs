using System.Globalization;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Parties;
using Sixfold.Game.Social;
using Sixfold.Game.Tests.Match;
using Sixfold.Game.Tests.Profiles;
using Sixfold.Game.Ui;
using Sixfold.Online.Chat;

namespace Sixfold.Game.Tests.Social;

/// <summary>A friend with a changed program names whom he likes as the owner of a party.</summary>
public sealed class OthersNamesTests : ServedTests
{
    [Fact]
    public void Who_invites_in_many_names_has_one_notice_at_a_time()
    {
        using var game = PlayerGame.Online(NewFolder(), Server);
        game.EnterLobby(Server);
        using var pest = Meet("pest");
        game.Friends.AddFriend(pest.Id, FriendStatus.Confirmed, "Rook", 0, true);
        var told = "";
        App.Instance.Subscribe(NotificationType.OnFriendRecivedInfo, (_, sent) => told = ((FriendNewsParams)sent!).FriendId);
        for (var owner = 1; owner <= 12; owner++)
            pest.Write(game, ChatMessageType.InviteToLobby, $"3:owner {owner}: : : : :");
        pest.Until(game, () => told == "owner 12");
        Assert.Single(game.World.FindAll<NotificationDialog>());
    }

    [Fact]
    public void A_refusal_goes_to_who_has_asked()
    {
        using var game = PlayerGame.Online(NewFolder(), Server);
        using var pest = Meet("pest");
        using var other = Meet("other");
        game.Friends.AddFriend(pest.Id, FriendStatus.Confirmed, "Rook", 0, true);
        App.Instance.Get<IPartyService>()!.LobbyInvitationsEnabled = false;
        for (var time = 0; time < 2; time++)
        {
            pest.Write(game, ChatMessageType.InviteToLobby, $"3:{other.Id}: : : : :");
            pest.Until(game, () => pest.Read.Count(static kind => kind == ChatMessageType.LeaveLobby) > time);
        }

        pest.Greet(game, other);
        Assert.Empty(other.Read);
    }

    /// <summary>The player has invited him, and follows to whom he is sent.</summary>
    [Fact]
    public void Nobody_sends_a_player_from_one_to_the_next_without_end()
    {
        using var game = PlayerGame.Online(NewFolder(), Server);
        using var pest = Meet("pest");
        using var other = Meet("other");
        using var third = Meet("third");
        game.Parties.Open(pest.Id, "Rook");
        pest.Until(game, () => pest.Read.Contains(ChatMessageType.InviteToLobby));
        for (var time = 0; time < 28; time++)
            pest.Write(game, ChatMessageType.InviteToLobby, $"3:{(time % 2 == 0 ? other : third).Id}:1: : : :");
        // The player answers in the order in which he is asked.
        pest.Write(game, ChatMessageType.JoinFriendGame, "3:");
        pest.Until(game, () => pest.Read.Contains(ChatMessageType.RejectFriendInvite));
        pest.Greet(game, other);
        pest.Greet(game, third);
        Assert.InRange(other.Read.Count + third.Read.Count, 6, 14);
    }

    private Stranger Meet(string name)
    {
        var stranger = new Stranger();
        stranger.Client.Connect(Server.Server.Address, Server.LogIn(name), ApplicationSettings.Instance.appVersionChat, 2);
        Sixfold.Server.Tests.Wait.Until(() => stranger.Client.State == ChatState.Connected, stranger.Client.Service);
        return stranger;
    }

    private sealed class Stranger : IChatTarget, IDisposable
    {
        private bool isGreeted;

        public Stranger() => Client = new ChatClient(this);

        public ChatClient Client { get; }

        public string Id => Client.UserId;

        /// <summary>The kinds of what players' programs wrote.</summary>
        public List<ChatMessageType> Read { get; } = [];

        public void Write(PlayerGame game, ChatMessageType type, string fields) => Assert.True(Client.SendPrivate(game.Backend.PlayFabId!, $"{(int)type}:Um9vaw==:{fields}"));

        public void Until(PlayerGame game, Func<bool> isDone) => game.Until(() =>
        {
            Client.Service();
            return isDone();
        });

        /// <summary>Then the other has also read whatever was written to him before.</summary>
        public void Greet(PlayerGame game, Stranger other)
        {
            Client.SendPrivate(other.Id, "hello");
            other.Until(game, () => other.isGreeted);
        }

        public void Dispose() => Client.Dispose();

        void IChatTarget.OnPrivateMessage(string sender, string message, string channel)
        {
            if (sender == Id)
                return;
            if (message == "hello")
                isGreeted = true;
            else
                Read.Add((ChatMessageType)int.Parse(message.Split(':')[0], CultureInfo.InvariantCulture));
        }
    }
}
