using System.Reflection;
using System.Text;
using System.Text.RegularExpressions;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Friends;
using Sixfold.Game.Match;
using Sixfold.Game.Parties;
using Sixfold.Game.Social;
using Sixfold.Game.Tests.Profiles;
using Sixfold.Online.Chat;

namespace Sixfold.Game.Tests.Parties;

public sealed class TeamLobbyTests : IDisposable
{
    private readonly PlayerGame game = new();

    public TeamLobbyTests()
    {
        game.World.Module<PlayerBackend>().AccountId = "me";
        game.Parties.Open(null, null);
    }

    private TeamLobby Lobby => game.Parties.Current!;

    public void Dispose() => game.Dispose();

    [Fact]
    public void Wishes_count_in_the_order_of_the_members()
    {
        foreach (var id in new[] { "b", "c", "d" })
            Assert.Equal(AddLobbyMemberResult.Success, Lobby.AddMember(id, id, 0, 0));
        Lobby.RemoveMember("b");
        Lobby.AddMember("e", "e", 0, 0);
        Assert.Equal(["me", "e", "c", "d"], Lobby.GetLobbyMembers().Select(member => member.UserId));

        Lobby.SelectTeam(LobbyTeamType.FirstTeam);
        foreach (var id in new[] { "e", "c", "d" })
            Lobby.UpdateMemberSelectedTeam(id, LobbyTeamType.FirstTeam, LobbyTeamType.None);
        Assert.Equal(["me", "e", "c"], Lobby.GetTeamMembers(0).Select(member => member.UserId));
        Lobby.ForceSelectedTeam("e", LobbyTeamType.SecondTeam);
        Assert.Equal(["e"], Lobby.GetTeamMembers(1).Select(member => member.UserId));

        Lobby.AddMember("f", "f", 0, 0);
        Lobby.AddMember("g", "g", 0, 0);
        Assert.Equal(AddLobbyMemberResult.LobbyIsFull, Lobby.AddMember("g", "g", 0, 0));
    }

    [Fact]
    public void All_copies_choose_the_same_next_owner()
    {
        Lobby.AddMember("b", "Bea", 0, 0);
        Lobby.TransferOwnershipTo("b");
        Assert.Equal(("b", false), (Lobby.LobbyOwner, Lobby.IsOwner));
        Lobby.CheckMissingMember(Lobby.LobbyID, "b");
        Assert.Equal((true, 1), (Lobby.IsOwner, Lobby.MembersCount));
        Lobby.RemoveMember("me");
        Assert.Null(game.Parties.Current);
    }

    [Fact]
    public void All_copies_agree_after_members_came_and_went()
    {
        var chat = DispatchProxy.Create<IChatService, Messenger>();
        var copies = ((Messenger)(object)chat).Copies;
        var party = new TeamLobby(game.Parties, chat, 3, "me", "Me", 0, 0);
        foreach (var id in new[] { "b", "c", "d" })
            party.AddMember(id, id, 0, 0);
        foreach (var id in new[] { "b", "c" })
        {
            party.RemoveMember(id);
            copies.Remove(id);
        }

        party.AddMember("e", "e", 0, 0);
        party.AddMember("f", "f", 0, 0);
        var order = party.GetLobbyMembers().Select(member => member.UserId).ToList();
        Assert.Equal(["d", "e", "f"], copies.Keys.Where(id => id != "me").Order());
        Assert.All(copies.Where(copy => copy.Key != "me"), copy => Assert.Equal(order, copy.Value.GetLobbyMembers().Select(member => member.UserId)));
    }

    [Fact]
    public void A_party_arrives_as_it_was_sent_and_only_from_its_owner()
    {
        Lobby.AddMember("b", "Zoë 'Z'", 7, 1200);
        Lobby.AddMember("c", "", 0, 0);
        Lobby.ForceSelectedTeam("b", LobbyTeamType.SecondTeam);
        Lobby.IsPrivate = true;
        var sent = Lobby.SerializeToBase64();
        var before = Lobby;

        Receive(sent, "b");
        Assert.Same(before, Lobby);
        Receive(sent, "me");
        Assert.NotSame(before, Lobby);
        Assert.Equal(sent, Lobby.SerializeToBase64());
        Assert.Equal(before.GetLobbyMembers().Select(Describe), Lobby.GetLobbyMembers().Select(Describe));

        static string Describe(TeamLobby.TeamLobbyMember member) =>
            $"{member.UserId} {member.UserName} {member.AvatarId} {member.UserRating} {member.SelectedTeam} {member.ForcedTeam} {member.CurrentTeam}";
    }

    [Fact]
    public void A_party_may_come_without_what_only_some_programs_write()
    {
        Lobby.AddMember("b", "Bea", 7, 1200);
        var text = Encoding.Latin1.GetString(Lobby.Serialize());
        // The number of the class's members, the names of three, their types, and their values.
        foreach (var (whole, part) in ((string, string)[])
        [
            ("TeamLobby\r\0\0\0", "TeamLobby\n\0\0\0"), ("\u0004talk\u0004term\u0007missing", ""),
            ("\u0001\0\u0001\u0003\u000f\u000f\u0001\b\u0001\v\u0001\b", "\u0003\u000f\u000f\u0001\b\u0001\v\u0001"), ($"\u0006....\u0020{Lobby.Talk}\0{{4}}\u0006....\0", ""),
        ])
        {
            Assert.Single(Regex.Matches(text, whole, RegexOptions.Singleline));
            text = Regex.Replace(text, whole, part, RegexOptions.Singleline);
        }

        var party = TeamLobby.Deserialize(Encoding.Latin1.GetBytes(text));
        Assert.Equal((2, Lobby.LobbyID), (party?.MembersCount, party?.Talk));
    }

    [Fact]
    public void What_is_no_party_leaves_it_as_it_is()
    {
        Lobby.AddMember("b", "Bea", 7, 1200);
        var bytes = Lobby.Serialize();
        var before = Lobby;
        var spoiled = new[] { "", "noise", new string('A', 100_000), Convert.ToBase64String(bytes[..^40]), Other("TeamLobby", "TeamHobby"), Other("Comparer`1", "Comparer`9") };
        foreach (var text in spoiled)
            Receive(text, "me");
        for (var i = 0; i < bytes.Length; i++)
        {
            // Whatever a stranger changes, nothing but a sound party or none comes out.
            var changed = (byte[])bytes.Clone();
            changed[i] ^= 0x55;
            _ = TeamLobby.Deserialize(changed);
        }

        Assert.Same(before, Lobby);
        Assert.Equal(spoiled.Length, game.Lines.Count(line => line.Contains("the party stays as it is")));

        string Other(string name, string by) => Convert.ToBase64String(
            Encoding.Latin1.GetBytes(Encoding.Latin1.GetString(bytes).Replace(name, by)));
    }

    /// <summary>As whoever dropped out of a closed match hears of it: it keeps his place, and waits for him to the end.</summary>
    [Fact]
    public void A_match_that_runs_is_not_about_to_start_and_calls_nobody_once_it_is_over()
    {
        var (starts, parties) = (0, App.Instance.Get<IPartyService>()!);
        App.Instance.Subscribe(NotificationType.OnLobbyGameStarted, (_, _) => starts++);
        var over = Lobby.SerializeToBase64();
        (Lobby.WaitPlayersInRoom, Lobby.StartGameTime) = (true, 5);
        var running = Lobby.SerializeToBase64();
        Receive(over, "me");
        Receive(running, "me");
        Assert.Equal((0, true), (starts, Lobby.InGame));

        parties.NextMatch = new SearchMatchData(GameModes.Deathmatch, (int)SceneIds.TeamdeathMatchLevels.Farm);
        Receive(over, "me");
        Assert.Null(parties.NextMatch);
    }

    /// <summary>The match that the player dropped out of, by its party; whether he is in a party with others now; whether he is led back.</summary>
    [Theory]
    [InlineData("", false, true)]
    [InlineData("other", false, true)]
    [InlineData("", true, false)]
    [InlineData("other", true, false)]
    [InlineData("own", true, true)]
    [InlineData(null, true, false)]
    [InlineData(null, false, false)]
    public void Whoever_has_others_to_go_to_is_sent_neither_to_strangers_nor_among_bots(string? played, bool isInParty, bool isLedBack)
    {
        if (isInParty)
            Lobby.AddMember("b", "Bea", 0, 0);
        var device = UserDBManager.userDevice.Current;
        (device.lastRoom, device.lastRoomParty, device.lastRoomTime) = (played is null ? "" : "lost", played == "own" ? Lobby.LobbyID : played ?? "", DateTime.UtcNow);
        var rooms = App.Instance.Get<INetService>()!;
        Assert.Equal(isLedBack, rooms.HasWayBack);

        // There is no server.
        game.User.isBattleTutorialFinished = true;
        var isTold = false;
        rooms.OnConnectFailed += () => isTold = true;
        rooms.ConnectAndJoinRandomRoom((int)GameModes.Deathmatch, static _ => { });
        game.Until(() => isTold || Network.Client.OfflineMode);
        Assert.Equal((isLedBack || isInParty, isLedBack), (isTold, rooms.HasWayBack));
    }

    [Fact]
    public void Without_a_line_to_the_others_the_way_into_their_match_is_not_waited_for()
    {
        Lobby.AddMember("b", "Bea", 0, 0);
        var told = 0;
        App.Instance.Subscribe(NotificationType.ShowAlert, (_, _) => told++);
        App.Instance.Get<IFriendService>()!.JoinPartyGame();
        Assert.Equal(1, told);
    }

    /// <summary>The party's leader is a stranger to the player. Somebody who invites him was perhaps invited by him, and nobody asks any more then.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Who_hears_nothing_after_an_invitation_reads_whose_it_was(bool isGuest)
    {
        FriendNewsParams? read = null;
        App.Instance.Subscribe(NotificationType.OnFriendRecivedInfo, (_, sent) => read = (FriendNewsParams)sent!);
        ((IChatTarget)App.Instance.Get<ChatService>()!).OnConnected();
        if (isGuest)
        {
            game.Parties.NoteInvitation("a", "Rook");
            game.Parties.OnInviteToLobby("a", "Rook", 0, "leader", fromJoin: false, null, null, "other");
        }
        else
        {
            game.Parties.Ask("leader", "Rook");
        }

        game.Until(() => read is not null);
        Assert.Equal((FriendRecivedInfoType.RefusedByLobby, "Rook"), (read!.Type, read.FriendName));
    }

    private void Receive(string party, string sender) => game.Parties.OnRecieveLobbyInfo(sender, party, forJoin: false);

    /// <summary>Carries the owner's messages to the members' copies.</summary>
    private class Messenger : DispatchProxy
    {
        public Dictionary<string, TeamLobby> Copies { get; } = [];

        protected override object? Invoke(MethodInfo? method, object?[]? arguments)
        {
            switch (arguments)
            {
                case [ChatMessageType.SendLobbyInfo, string to, object[] and [string party, _]]:
                    Copies[to] = TeamLobby.Deserialize(Convert.FromBase64String(party))!;
                    break;
                case [ChatMessageType.AddToLobby, string to, object[] and [string id, string name, int avatar, int rating]]:
                    Copies.GetValueOrDefault(to)?.AddMember(id, name, avatar, rating);
                    break;
                case [ChatMessageType.RemoveFromLobby, string to, object[] and [string id, ..]]:
                    Copies.GetValueOrDefault(to)?.RemoveMember(id);
                    break;
            }

            return null;
        }
    }
}
