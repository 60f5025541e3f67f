using System.Diagnostics;
using System.Runtime.CompilerServices;
using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Friends;
using Sixfold.Game.Lobby;
using Sixfold.Game.Match;
using Sixfold.Game.Parties;
using Sixfold.Game.Players;
using Sixfold.Game.Services;
using Sixfold.Game.Social;
using Sixfold.Game.Tests.Core;
using Sixfold.Game.Tests.Match;
using Sixfold.Game.Tests.Players;
using Sixfold.Game.Tests.Profiles;
using Sixfold.Game.Ui;
using Sixfold.Online.Rooms;
using Sixfold.Server.Tests;
using Wait = Sixfold.Server.Tests.Wait;

namespace Sixfold.Game.Tests.Parties;

/// <summary>Parties of whole players who only know of each other what the chat brings.</summary>
[Collection(nameof(Alone))]
public sealed class PartyTests(PatientServer server) : IClassFixture<PatientServer>
{
    private static ChatService Chat => App.Instance.Get<ChatService>()!;

    private static IPartyService Parties => App.Instance.Get<IPartyService>()!;

    private static VoiceService Voice => App.Instance.Get<VoiceService>()!;

    private static TeamLobby? Lobby => App.Instance.Get<IPartyService>()!.Current;

    [Fact]
    public void Three_gather_choose_teams_and_go_on_without_their_leader()
    {
        using var players = new OnlinePlayers(server, 3);
        players.MeetInChat();
        Befriend(players);
        var ids = players.All.Select(Id).ToArray();

        // The second player is invited; the third asks the second, who shows the way to the owner.
        var invitations = 0;
        players.First.Do(game => game.Friends.RemoveFriend(ids[2]));
        players.Second.Do(_ => App.Instance.Subscribe(NotificationType.OnFriendRecivedInfo, (_, _) => invitations++));
        players.First.Do(game => game.Parties.Open(ids[1], "Player 2"));
        players.Until(_ => invitations == 1);
        players.Second.Do(_ => Parties.Ask(ids[0]));
        players.Until(game => game.Backend.PlayFabId == ids[2] || Lobby?.MembersCount == 2);
        players.All[2].Do(_ => Parties.Ask(ids[1]));
        players.Until(_ => Lobby?.MembersCount == 3);

        players.All[2].Do(_ => Lobby!.SelectTeam(LobbyTeamType.SecondTeam));
        players.First.Do(_ =>
        {
            Lobby!.ForceSelectedTeam(ids[1], LobbyTeamType.SecondTeam);
            Lobby.MapType = (int)SceneIds.TeamdeathMatchLevels.Bank;
            Lobby.IsPrivate = true;
        });
        players.Until(_ => Lobby!.GetTeamMembers(1).Count == 2 && Lobby is { MapType: (int)SceneIds.TeamdeathMatchLevels.Bank, IsPrivate: true });

        // A member whom the owner has put into a team stays there, and no member can choose for another.
        players.Second.Do(_ => Chat.SelectLobbyTeam(ids[0], ids[1], LobbyTeamType.FirstTeam, LobbyTeamType.None));
        players.Second.Do(_ => Chat.SelectLobbyTeam(ids[0], ids[2], LobbyTeamType.FirstTeam, LobbyTeamType.FirstTeam));
        players.Second.Do(_ => Lobby!.UpdateMemberStatus(ids[1], ids[1], 1));
        players.Until(_ => Lobby!.GetLobbyMember(ids[1])!.Status == 1);
        Assert.Equal(2, players.First.Do(_ => Lobby!.GetTeamMembers(1).Count));

        // A member who accepts no invitations still hears that others are invited, and stays in the party.
        var told = 0;
        players.Second.Do(_ =>
        {
            Parties.LobbyInvitationsEnabled = false;
            App.Instance.Subscribe(NotificationType.OnMemberInviteToLobby, (_, _) => told++);
        });
        players.First.Do(game => game.Parties.Open("friend", "Friend"));
        players.Until(_ => told == 1);
        players.Second.Do(_ => App.Instance.Get<PlayerDataService>()!.PlayerName = "Rook");
        players.Until(_ => Lobby!.GetLobbyMember(ids[1])!.UserName == "Rook");

        // Nobody passes for another whom the reader knows, also not in what the owner tells.
        players.All[2].Do(static game => game.Friends.AddFriend("queen", FriendStatus.Confirmed, "Queen", 0, true));
        players.First.Do(_ => Lobby!.UpdateMember(ids[1], "Queen", 1, rating: 7));
        players.Until(game => game.Backend.PlayFabId == ids[1] || Lobby!.GetLobbyMember(ids[1])!.UserRating == 7);
        Assert.NotEqual("Queen", players.All[2].Do(_ => Lobby!.GetLobbyMember(ids[1])!.UserName));

        players.First.Do(game => game.Parties.Leave(Lobby, fromGameEnd: false));
        players.Until(game => game.Backend.PlayFabId == ids[0] || (Lobby!.MembersCount == 2 && Lobby.LobbyOwner == ids[1]));
        var word = FriendRecivedInfoType.InviteFriend;
        players.All[2].Do(_ => App.Instance.Subscribe(NotificationType.OnFriendRecivedInfo, (_, sent) => word = ((FriendNewsParams)sent!).Type));
        players.Second.Do(_ => Lobby!.RemoveMember(ids[2]));
        players.Until(game => (Lobby is null) == (game.Backend.PlayFabId != ids[1]));
        Assert.Equal(FriendRecivedInfoType.RemovedFromLobby, word);

        // A player who finds no place in the party is told so, too.
        players.All[2].Do(_ => Parties.Ask(ids[0]));
        players.Until(_ => word == FriendRecivedInfoType.LobbyIsOver);
    }

    [Fact]
    public void Nobody_is_drawn_into_a_party_or_a_match_that_he_did_not_ask_for()
    {
        using var players = new OnlinePlayers(server, 3);
        players.MeetInChat();
        var ids = players.All.Select(Id).ToArray();
        var (opened, read) = (new List<ViewName>(), new List<FriendRecivedInfoType>());
        players.Second.Do(_ =>
        {
            App.Instance.Subscribe(NotificationType.ShowView, (_, sent) => opened.Add(((ShowViewNotificationParams)sent!).ViewName));
            App.Instance.Subscribe(NotificationType.OnFriendRecivedInfo, (_, sent) => read.Add(((FriendNewsParams)sent!).Type));
        });
        players.First.Do(game =>
        {
            game.Parties.Open(null, null);
            Chat.SendLobbyInfo(ids[1], Lobby!, forJoin: true);
            Chat.SendPrivate(ChatMessageType.InviteToLobby, ids[1], ids[0], "1", null, null, Lobby!.LobbyID);
            Chat.InviteToLobby(ids[1], Lobby!);
            Chat.Send("", ChatMessageType.StartLobbyGame, ids[1], null, 0, 4, "trap", "anywhere");
        });

        // Members hear their leader only.
        players.Second.Do(game =>
        {
            game.Friends.AddFriend(ids[2], FriendStatus.Confirmed, "Player 3", 0, true);
            game.Parties.Open(null, null);
        });
        players.All[2].Do(_ => Parties.Ask(ids[1]));
        players.Until(game => game.Backend.PlayFabId == ids[0] || Lobby?.MembersCount == 2);
        opened.Clear();

        // Nor does anybody come in by himself whom none of them knows.
        var refused = false;
        players.First.Do(_ =>
        {
            App.Instance.Subscribe(NotificationType.OnFriendRecivedInfo, (_, sent) => refused |= sent is FriendNewsParams { Type: FriendRecivedInfoType.RefusedByLobby });
            App.Instance.Get<PartyService>()!.Leave(Lobby, fromGameEnd: false);
            Parties.Ask(ids[2]);
        });
        players.Until(game => game.Backend.PlayFabId != ids[0] || refused);
        players.Second.Do(game => game.Friends.AddFriend(ids[0], FriendStatus.Confirmed, "Player 1", 0, true));
        var party = players.Second.Do(static _ => Lobby!.LobbyID);
        players.First.Do(_ =>
        {
            Chat.RemoveFromLobby(ids[1], ids[2], party, term: 0);
            Chat.RemoveFromLobby(ids[2], ids[2], party, term: 0);
            Chat.AddToLobby(ids[2], "stranger", "Stranger", 0, 0);
            Chat.Send("", ChatMessageType.StartLobbyGame, ids[2], null, 0, 4, "trap", "anywhere");
            Parties.Ask(ids[1]);
        });

        // Alone in his own party he may come into theirs. That came last: all the rest has arrived by then.
        players.Until(_ => Lobby is { MembersCount: 3 } party && party.LobbyOwner == ids[1]);
        Assert.Empty(opened);
        Assert.DoesNotContain(FriendRecivedInfoType.InviteLobby, read);
    }

    [Fact]
    public void Places_beside_the_leader_stay_free_for_friends_who_come_a_moment_later()
    {
        using var match = new MatchGame(server, 3, MatchGame.Dummies);
        var players = match.Players;
        var leader = Gather(players)[0];
        players.First.Do(_ => Lobby!.WaitPlayersInRoom = true);
        match.Open("party");
        players.First.Do(_ => MatchGame.LoadLevel());
        Until(static mode => mode.GameTime > 8);
        Assert.Equal((1, 3), CountTeams());
        // The match doesn't wait for missing members for ever.
        Until(static mode => mode.playerGameInfos.Count == 6);
        Assert.Equal((3, 3), CountTeams());

        (int Own, int Other) CountTeams() => players.First.Do(static _ =>
        {
            var own = MatchGame.Mode.GetOwnerPlayer()!.team;
            return (MatchGame.Mode.GetTeamMemberCount(own), MatchGame.Mode.GetTeamMemberCount(1 - own));
        });

        void Until(Func<TeamDeathmatchGameMode, bool> isSo) =>
            players.Until(game => game.Backend.PlayFabId != leader || (GameModeManager.CurrentGameMode is TeamDeathmatchGameMode mode && isSo(mode)), speed: 4);
    }

    [Fact]
    public void A_leader_who_waits_for_five_friends_has_somebody_to_fight()
    {
        using var match = new MatchGame(server, 1, MatchGame.Dummies);
        match.Players.First.Do(static game =>
        {
            game.Parties.Open(null, null);
            for (var i = 1; i <= 5; i++)
                Lobby!.AddMember($"friend {i}", "Friend", 0, 0);
        });
        match.Open("six friends");
        match.Players.First.Do(static _ => MatchGame.LoadLevel());
        match.Players.Until(static _ => GameModeManager.CurrentGameMode is { IsClockRunning: true, GameTime: > 4 });
        Assert.Equal([1, 1], match.Players.First.Do(static _ => MatchGame.Mode.GetTeamsCount()));
    }

    [Fact]
    public void A_leader_waits_for_nobody_in_a_match_into_which_his_party_does_not_follow()
    {
        using var match = new MatchGame(server, 3, MatchGame.Dummies);
        var leader = Gather(match.Players)[0];
        match.Open("blueprint", mode: GameModes.Blueprint);
        match.Players.First.Do(_ => MatchGame.LoadLevel());
        match.Players.Until(game => game.Backend.PlayFabId != leader || MatchGame.IsFull);
        Assert.InRange(match.Players.First.Do(static _ => MatchGame.Mode.GameTime), 0, 5);
    }

    [Fact]
    public void Who_drops_out_while_he_loads_comes_back_beside_his_friend()
    {
        using var match = new MatchGame(server, 2, MatchGame.Dummies);
        var players = match.Players;
        var ids = Gather(players);
        match.Open("lost");
        players.First.Do(_ => MatchGame.LoadLevel());
        players.Until(game => game.Backend.PlayFabId != ids[0] || GameModeManager.CurrentGameMode is not null);
        // The party has noticed by now that the player is gone, and bots have all places.
        players.First.Do(_ => Lobby!.CheckMissingMember(Lobby.LobbyID, ids[1]));
        players.Until(game => game.Backend.PlayFabId != ids[0] || MatchGame.IsFull, speed: 4);
        match.Join(players.Second, "lost");
        players.Second.Do(_ => MatchGame.LoadLevel());
        players.Until(_ => MatchGame.IsFull && MatchGame.Mode.GetPlayerGameInfoByPlayfabId(ids[1]) is not null, speed: 4, patience: 40);
        Assert.Single(players.First.Do(_ => ids.Select(id => MatchGame.Mode.GetPlayerGameInfoByPlayfabId(id)!.team).Distinct().ToArray()));
    }

    [Fact]
    public void A_leader_who_loses_the_match_before_his_friends_are_there_plays_no_other_without_them()
    {
        using var line = new BadNetwork(server.Server.Address.Port);
        using var match = new MatchGame(server, 2, MatchGame.Dummies);
        var players = match.Players;
        var leader = Gather(players)[0];
        match.Open("ahead", line.Address);
        players.First.Do(_ => MatchGame.LoadLevel());
        players.Until(game => game.Backend.PlayFabId != leader || GameModeManager.CurrentGameMode?.GetOwnerPlayer() is not null);
        line.IsCut = true;
        players.Until(game => game.Backend.PlayFabId != leader || Network.Client.OfflineMode || SceneIds.IsInLobby, patience: 30);
        Assert.False(players.First.Do(_ => Network.Client.OfflineMode));
    }

    [Fact]
    public void A_minimised_game_stays_awake_for_a_party_but_not_among_zombies()
    {
        using var players = new OnlinePlayers(server, 1);
        players.First.Do(game =>
        {
            game.EnterLobby(server);
            Assert.True(MayRest(game.World));
            game.Parties.Open("friend", "Friend");
            Assert.False(MayRest(game.World));
            LobbyOf.Rooms.ConnectAndJoinRandomRoom((int)SceneIds.ZombieGameLevels.Zombie, (int)GameModes.Zombie, null);
            game.Until(static () => GameModeManager.CurrentGameMode is ZombieGameMode);
            Assert.True(MayRest(game.World));
        });

        [UnsafeAccessor(UnsafeAccessorKind.Method, Name = "get_MayRest")]
        static extern bool MayRest(World world);
    }

    [Fact]
    public void Who_still_reads_a_result_follows_his_party_into_its_next_match()
    {
        using var match = new MatchGame(server, 2, MatchGame.Dummies);
        var players = match.Players;
        var ids = Gather(players);
        match.ListenForResults();
        match.Begin("first");
        players.First.Do(_ => MatchGame.Mode.GameEnd());
        players.Until(_ => match.Results.All(static result => result is not null));

        players.First.Do(_ =>
        {
            Chat.Send("", ChatMessageType.StartLobbyGame, ids[1], null, 0, 4, "second", "here");
            // The leader's copy of the party follows as soon as somebody comes or goes.
            Lobby!.StartGameTime = 1;
            Chat.SendLobbyInfo(ids[1], Lobby!, false);
            Lobby.StartGameTime = 0;
            Chat.UpdateLobbyMemberStatus(ids[1], ids[0], 7);
        });
        players.Until(game => game.Backend.PlayFabId == ids[0] || Lobby!.GetLobbyMember(ids[0])!.Status == 7);
        players.Second.Do(game =>
        {
            SearchMatchData? next = null;
            var isResultCovered = false;
            App.Instance.Subscribe(NotificationType.ShowView, (_, sent) =>
            {
                isResultCovered |= sent is ShowViewNotificationParams { ViewName: ViewName.TeamLobbyScreen };
                if (sent is ShowViewNotificationParams { ViewName: ViewName.SearchMatchDialog } shown)
                    next = SearchMatchData.Read(shown.Data);
            });
            App.Instance.Get<PartyService>()!.ShowPage();
            Assert.False(isResultCovered);
            App.Instance.Get<NetService>()!.LeaveRoom();
            game.Until(() => next is not null);
            Assert.Equal(("second", ids[0]), (next!.RoomName, next.Friend));
            Assert.Equal(2, Lobby!.MembersCount);
        });

        // He chooses a team for the next match, and keeps it when the leader has read his result too.
        players.Until(game => game.Backend.PlayFabId == ids[0] || Lobby is { InGame: false });
        players.Second.Do(static _ => Lobby!.SelectTeam(LobbyTeamType.SecondTeam));
        players.First.Do(game =>
        {
            game.Until(() => Lobby!.GetLobbyMember(ids[1])!.CurrentTeam == LobbyTeamType.SecondTeam);
            App.Instance.Get<NetService>()!.LeaveRoom();
        });
        players.Until(_ => Lobby is { InGame: false } party && party.GetLobbyMember(ids[1])!.CurrentTeam == LobbyTeamType.SecondTeam);
    }

    [Fact]
    public void Who_is_thrown_out_while_he_fights_still_talks_with_his_team()
    {
        using var match = new MatchGame(server, 2);
        var players = match.Players;
        var ids = Gather(players);
        // Who is still in training doesn't talk.
        players.Together(static game => game.User.isBattleTutorialFinished = true);
        match.Begin("talk");
        players.Second.Do(static _ => Chat.SetOnlineStatus(OnlineStatus.Playing));
        players.Until(static _ => App.Instance.Get<IVoiceService>()!.IsConnected);
        players.First.Do(_ => Lobby!.RemoveMember(ids[1]));
        players.Until(game => game.Backend.PlayFabId == ids[0] || Lobby is null);
        players.Step();
        Assert.True(players.Second.Do(static _ => App.Instance.Get<IVoiceService>()!.IsConnected));
        Assert.Equal(OnlineStatus.Playing, players.First.Do(_ => UserDBManager.userFriends.GetFriendRecord(ids[1], false)!.onlineStatus));
    }

    /// <summary>The three aren't all friends, and the party has gone from one to another.</summary>
    [Fact]
    public void Only_a_removal_keeps_a_member_out_whose_line_was_broken()
    {
        using var players = new OnlinePlayers(server, 3);
        var ids = Gather(players);
        players.First.Do(game =>
        {
            game.Friends.RemoveFriend(ids[2]);
            Lobby!.TransferOwnershipTo(ids[1]);
        });
        players.Until(_ => Lobby!.LobbyOwner == ids[1]);
        foreach (var (missing, isRemoved) in ((int, bool)[])[(1, false), (2, false), (2, true)])
        {
            // They have missed him for some time, the leader a little later.
            foreach (var other in players.All.Take(missing))
                other.Do(_ => App.Instance.Get<PartyService>()!.OnGone(Lobby!.LobbyID, ids[2], hasLeft: false));
            Assert.Equal([2, missing == 2 ? 2 : 3, 3], players.All.Select(static player => player.Do(static _ => Lobby!.MembersCount)));
            if (isRemoved)
                players.Second.Do(_ => Lobby!.RemoveMember(ids[2]));
            players.All[2].Do(_ =>
            {
                // In his copy somebody leads who is gone. And while he asks the others, a new login connects him once more.
                Lobby!.AddMember("gone", "Gone", 0, 0);
                OwnerOf(Lobby) = "gone";
                App.Instance.Get<PartyService>()!.OnEntered(Lobby.LobbyID, [ids[0], ids[1]]);
                App.Instance.Get<PartyService>()!.OnEntered(Lobby.LobbyID, [.. ids]);
            });
            players.Until(game => game.Backend.PlayFabId == ids[2] && isRemoved ? Lobby is null : Lobby?.MembersCount == (isRemoved ? 2 : 3));
        }
    }

    /// <summary>The others have missed him, and a word from before arrives together with his line.</summary>
    [Fact]
    public void Who_comes_back_is_seen_again_also_after_an_older_word_of_the_leader()
    {
        using var players = new OnlinePlayers(server, 3);
        var ids = Gather(players);
        var before = players.First.Do(static _ => Lobby!.SerializeToBase64());
        foreach (var other in players.All.Take(2))
            other.Do(_ => App.Instance.Get<PartyService>()!.OnGone(Lobby!.LobbyID, ids[2], hasLeft: false));
        players.All[2].Do(_ =>
        {
            App.Instance.Get<PartyService>()!.OnEntered(Lobby!.LobbyID, [ids[0], ids[1]]);
            Parties.OnRecieveLobbyInfo(ids[0], before, forJoin: false);
        });
        players.Until(static _ => Lobby?.MembersCount == 3);
    }

    [Fact]
    public void Who_is_thrown_out_by_a_leader_without_a_line_hears_it_later()
    {
        using var players = new OnlinePlayers(server, 3);
        var ids = Gather(players);
        players.First.Do(_ =>
        {
            RemoveUnheard(ids[1]);
            App.Instance.Get<PartyService>()!.OnEntered(Lobby!.LobbyID, [ids[1], ids[2]]);
        });
        players.Until(game => game.Backend.PlayFabId == ids[1] ? Lobby is null : Lobby is { MembersCount: 2 } party && party.LobbyOwner == ids[0]);
    }

    /// <summary>His program goes on listening and speaking, and asks to come back as a member.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Who_is_thrown_out_or_leaves_belongs_to_the_party_no_more_whatever_his_program_does(bool leaves)
    {
        using var players = new OnlinePlayers(server, 3);
        var ids = Gather(players);
        var (party, talk) = players.First.Do(static _ => (Lobby!.LobbyID, Lobby.Talk));
        if (leaves)
            players.All[2].Do(static game => game.Parties.Leave(Lobby, fromGameEnd: false));
        else
            players.First.Do(_ => Lobby!.RemoveMember(ids[2]));
        players.Until(game => game.Backend.PlayFabId == ids[2] ? Lobby is null : Lobby!.Talk != talk && Chat.CanChatInChannel(party));

        var (read, heard) = (new List<string>(), new List<string>());
        players.Second.Do(_ => Chat.AddPublishMessageListener(party, (_, _, line) => read.Add(line)));
        players.All[2].Do(_ =>
        {
            foreach (var name in (string[])[party, talk])
            {
                Chat.SubscribeToChannel(name, 25, isPublic: false);
                Chat.AddPublishMessageListener(name, (_, _, line) => heard.Add(line));
            }
        });
        players.Until(game => game.Backend.PlayFabId != ids[2] || (Chat.CanChatInChannel(party) && Chat.CanChatInChannel(talk)));
        players.All[2].Do(_ =>
        {
            foreach (var name in (string[])[party, talk])
                Chat.Send(name, ChatMessageType.PublishChat, null, "still here");
            Chat.Send("", ChatMessageType.JoinLobby, ids[0], null, 0, party, talk);
        });
        players.Until(game => game.Backend.PlayFabId != ids[2] || heard.Count == 2);
        players.First.Do(_ => Chat.Send(party, ChatMessageType.PublishChat, null, "gone at last"));
        players.Until(_ => read.Count > 0);
        Assert.Equal(["gone at last"], read);
        Assert.Equal(["still here", "still here"], heard);
        Assert.All(players.All.Take(2), static player => Assert.Equal(2, player.Do(static _ => Lobby!.MembersCount)));
    }

    /// <summary>The talk of a match belongs to its teams, and its name begins with the match's.</summary>
    [Fact]
    public void A_strangers_match_that_is_named_like_the_leader_leaves_the_partys_talk_alone()
    {
        using var players = new OnlinePlayers(server, 2);
        var ids = Gather(players);
        using var stranger = new RoomClient();
        stranger.Connect(new RoomConnection([server.Server.Address], server.LogIn("stranger"), players.First.Do(static _ => ApplicationSettings.Instance.appVersionPUN)));
        Wait.Until(() => stranger.IsReadyToJoin, stranger.Poll);
        stranger.CreateRoom(new RoomOptions { Name = ids[0] });
        Wait.Until(() => stranger.CurrentRoom is not null, stranger.Poll);
        players.Together(static _ => Voice.ConnectNow(Lobby!.Talk));
        players.Until(_ => ids.All(static id => Voice.FindSpeaker(id) is not null));
    }

    /// <summary>Each of the two may have missed the other, and the server may list either as the one who was there before.</summary>
    [Fact]
    public void Two_who_both_lost_the_line_agree_who_leads()
    {
        using var players = new OnlinePlayers(server, 2);
        var ids = Gather(players);
        var owners = new string[2];
        foreach (var (first, second) in ((string[], string[])[])[([], [ids[0]]), ([ids[1]], []), ([ids[1]], [ids[0]])])
        {
            players.Second.Do(_ => App.Instance.Get<PartyService>()!.OnGone(Lobby!.LobbyID, ids[0], hasLeft: false));
            players.First.Do(_ => ComeBack(ids[1], first));
            players.Second.Do(_ => ComeBack(ids[0], second));
            players.Until(game =>
            {
                owners[Array.IndexOf(ids, game.Backend.PlayFabId)] = Lobby is { MembersCount: 2 } party ? party.LobbyOwner : "";
                return owners[0] is { Length: > 0 } && owners[0] == owners[1];
            });
        }

        static void ComeBack(string other, string[] before)
        {
            App.Instance.Get<PartyService>()!.OnGone(Lobby!.LobbyID, other, hasLeft: false);
            App.Instance.Get<PartyService>()!.OnEntered(Lobby.LobbyID, before);
        }
    }

    [Fact]
    public void All_see_a_picture_that_was_changed_while_the_leader_went()
    {
        using var players = new OnlinePlayers(server, 3);
        var ids = Gather(players);
        players.Second.Do(_ => TakePicture(7));
        players.First.Do(_ => Lobby!.TransferOwnershipTo(ids[2]));
        players.Until(_ => Lobby!.LobbyOwner == ids[2] && Lobby.GetLobbyMember(ids[1])!.AvatarId == 7);

        // The leader never hears of the next one, and who changed it leads after him.
        var before = players.All[2].Do(static _ => Lobby!.SerializeToBase64());
        players.Frozen.Add(players.All[2]);
        players.First.Do(_ =>
        {
            TakePicture(8);
            Parties.OnRecieveLobbyInfo(ids[2], before, forJoin: false);
        });
        foreach (var player in players.All.Take(2))
            player.Do(_ => App.Instance.Get<PartyService>()!.OnGone(Lobby!.LobbyID, ids[2], hasLeft: false));
        players.Until(_ => Lobby!.LobbyOwner == ids[0] && Lobby.GetLobbyMember(ids[0])!.AvatarId == 8);

        static void TakePicture(int id)
        {
            App.Instance.Get<PlayerDataService>()!.PlayerAvatarID = id;
            App.Instance.Get<PartyService>()!.TellLook();
        }
    }

    /// <summary>The next leader may just have answered a question when he hears that he leads.</summary>
    [Fact]
    public void Whoever_hands_the_party_over_does_not_take_it_back_for_an_older_word()
    {
        using var players = new OnlinePlayers(server, 2);
        var ids = Gather(players);
        var before = players.Second.Do(static _ => Lobby!.SerializeToBase64());
        players.First.Do(_ =>
        {
            Lobby!.TransferOwnershipTo(ids[1]);
            Parties.OnRecieveLobbyInfo(ids[1], before, forJoin: false);
        });
        var start = Stopwatch.GetTimestamp();
        players.Until(_ => Stopwatch.GetElapsedTime(start).TotalSeconds > 1 && Lobby!.LobbyOwner == ids[1]);
    }

    [Fact]
    public void Who_has_not_heard_yet_that_a_friend_left_the_party_reads_his_invitation()
    {
        using var players = new OnlinePlayers(server, 2);
        var ids = Gather(players);
        var read = new List<FriendRecivedInfoType>();
        players.Second.Do(_ => App.Instance.Subscribe(NotificationType.OnFriendRecivedInfo, (_, sent) => read.Add(((FriendNewsParams)sent!).Type)));
        var party = players.First.Do(static game =>
        {
            game.Parties.Leave(Lobby, fromGameEnd: false);
            game.Parties.Open(null, null);
            return Lobby!.LobbyID;
        });
        players.Second.Do(_ => Chat.ReceiveMessage(ids[0], Chat.CreateMessage(ChatMessageType.InviteToLobby, null, [ids[0], null, null, null, party]), null));
        players.Until(_ => read.Contains(FriendRecivedInfoType.InviteLobby));
    }

    /// <summary>Such as a member who slept while his party ended, and asks everybody how it stands.</summary>
    [Fact]
    public void Who_asks_for_another_party_does_not_come_into_this_one()
    {
        using var players = new OnlinePlayers(server, 2);
        players.MeetInChat();
        Befriend(players);
        var friend = Id(players.Second);
        players.First.Do(game =>
        {
            game.Parties.Open(null, null);
            Ask("another party");
            Assert.Equal(1, Lobby!.MembersCount);
            Ask(null);
            Assert.Equal(2, Lobby.MembersCount);
        });

        void Ask(string? party) => Chat.ReceiveMessage(friend, Chat.CreateMessage(ChatMessageType.JoinLobby, null, [1500, party, null]), null);
    }

    /// <summary>A program that writes more than anybody may loses letters of its own.</summary>
    [Fact]
    public void The_leader_of_a_full_party_tells_all_once_who_come_back_in_one_frame()
    {
        using var players = new OnlinePlayers(server, 1);
        players.MeetInChat();
        var letters = players.First.Do(static game =>
        {
            string[] ids = ["a", "b", "c", "d", "e"];
            game.Parties.Open(null, null);
            foreach (var id in ids)
            {
                game.Friends.AddFriend(id, FriendStatus.Confirmed, id, 0, true);
                Lobby!.AddMember(id, id, 0, 0);
            }
            game.Frames(5);
            var before = game.Lines.Count(IsLetter);
            foreach (var id in ids)
                Chat.ReceiveMessage(id, Chat.CreateMessage(ChatMessageType.JoinLobby, null, [1500, Lobby!.LobbyID, null]), null);
            game.Frames(5);
            return game.Lines.Count(IsLetter) - before;
        });
        Assert.Equal(5 + 6, letters);

        static bool IsLetter(string line) => line.Contains($"type {ChatMessageType.SendLobbyInfo}");
    }

    [Fact]
    public void A_leader_who_has_thrown_out_the_first_to_come_back_leads_on()
    {
        using var players = new OnlinePlayers(server, 3);
        var ids = Gather(players);
        players.First.Do(_ => RemoveUnheard(ids[2]));
        for (var i = 0; i < 3; i++)
            players.All[i].Do(_ => App.Instance.Get<PartyService>()!.OnEntered(Lobby!.LobbyID, ids[(i + 1)..].Reverse().ToList()));
        players.Until(game => game.Backend.PlayFabId == ids[2] ? Lobby is null : Lobby is { MembersCount: 2 } party && party.LobbyOwner == ids[0]);
    }

    [Fact]
    public void Who_was_thrown_out_hears_it_though_the_leader_has_handed_the_party_over_since()
    {
        using var players = new OnlinePlayers(server, 4);
        var ids = Gather(players);
        players.First.Do(_ =>
        {
            // Nobody has heard either of it.
            RemoveUnheard(ids[2]);
            OwnerOf(Lobby!) = ids[1];
            Lobby!.BeginTerm(Lobby.Term);
            App.Instance.Get<PartyService>()!.OnEntered(Lobby.LobbyID, ids);
        });
        players.Until(game => game.Backend.PlayFabId == ids[2] ? Lobby is null : Lobby is { MembersCount: 3 } party && party.LobbyOwner == ids[1]);
    }

    [Fact]
    public void Who_is_invited_while_he_comes_back_stays_a_member()
    {
        using var players = new OnlinePlayers(server, 3);
        var ids = Gather(players);
        players.First.Do(game =>
        {
            App.Instance.Get<PartyService>()!.OnGone(Lobby!.LobbyID, ids[1], hasLeft: false);
            game.Parties.Open(ids[1], "Player 2");
        });
        players.Second.Do(_ =>
        {
            // He has handed the party over without a line.
            OwnerOf(Lobby!) = ids[2];
            App.Instance.Get<PartyService>()!.OnEntered(Lobby!.LobbyID, [ids[0]]);
        });
        var start = Stopwatch.GetTimestamp();
        players.Until(_ => Stopwatch.GetElapsedTime(start).TotalSeconds > 2 && Lobby?.MembersCount == 3 && Lobby.LobbyOwner == ids[0]);
    }

    [Fact]
    public void A_party_waits_for_who_lost_the_line_also_when_another_leaves_meanwhile()
    {
        using var players = new OnlinePlayers(server, 3);
        var ids = Gather(players);
        players.Frozen.Add(players.All[2]);
        players.First.Do(_ => App.Instance.Get<PartyService>()!.OnGone(Lobby!.LobbyID, ids[2], hasLeft: false));
        players.Step();
        players.Second.Do(static game => game.Parties.Leave(Lobby, fromGameEnd: false));
        players.Until(game => game.Backend.PlayFabId != ids[0] || !Lobby!.IsShared);
        players.Step();
        Assert.False(players.First.Do(static _ => App.Instance.Get<IPartyService>()!.IsForsaken));
    }

    [Fact]
    public void Who_missed_a_new_leader_finds_him_though_the_old_one_is_gone()
    {
        using var players = new OnlinePlayers(server, 4);
        var ids = Gather(players);
        players.First.Do(_ => Lobby!.TransferOwnershipTo(ids[3]));
        players.Until(_ => Lobby!.LobbyOwner == ids[3]);
        // Only one of them was there before he came back, and goes before he can be asked: the old leader or another.
        foreach (var gone in (int[])[1, 0])
        {
            players.All[2].Do(_ =>
            {
                OwnerOf(Lobby!) = ids[1];
                App.Instance.Get<PartyService>()!.OnEntered(Lobby!.LobbyID, [ids[gone]]);
                App.Instance.Get<PartyService>()!.OnGone(Lobby.LobbyID, ids[gone], hasLeft: true);
                Assert.Equal(ids[1 - gone], Lobby.LobbyOwner);
            });
            players.Until(_ => Lobby!.LobbyOwner == ids[3]);
        }
    }

    [Fact]
    public void Who_follows_somebody_that_leads_no_more_finds_the_leader_when_she_speaks()
    {
        using var players = new OnlinePlayers(server, 3);
        var ids = Gather(players);
        players.Second.Do(_ => OwnerOf(Lobby!) = ids[2]);
        players.First.Do(static _ => Lobby!.SendLobbyInfoToMembers(false));
        players.Until(_ => Lobby!.LobbyOwner == ids[0]);
    }

    [Fact]
    public void Who_leads_the_party_since_a_break_knows_who_came_back_before_and_starts_nothing()
    {
        using var players = new OnlinePlayers(server, 3);
        var ids = Gather(players);
        players.First.Do(static _ => Lobby!.WaitPlayersInRoom = true);
        players.Until(static _ => Lobby!.WaitPlayersInRoom);
        // The leader is gone. The second one hasn't seen that yet, but has missed the third for some time.
        players.Frozen.Add(players.First);
        players.Second.Do(_ => App.Instance.Get<PartyService>()!.OnGone(Lobby!.LobbyID, ids[2], hasLeft: false));
        players.All[2].Do(_ => App.Instance.Get<PartyService>()!.OnGone(Lobby!.LobbyID, ids[0], hasLeft: false));
        players.Second.Do(_ => App.Instance.Get<PartyService>()!.OnEntered(Lobby!.LobbyID, [ids[2]]));
        players.Until(_ => Lobby is { WaitPlayersInRoom: false } party && party.LobbyOwner == ids[1] && party.GetLobbyMember(ids[1]) is not null && party.GetLobbyMember(ids[2]) is not null);
    }

    [Fact]
    public void All_hear_of_the_match_that_the_next_leader_plays()
    {
        using var match = new MatchGame(server, 3, MatchGame.Dummies);
        var players = match.Players;
        var ids = Gather(players);
        players.First.Do(_ => Lobby!.TransferOwnershipTo(ids[1]));
        players.Until(_ => Lobby!.LobbyOwner == ids[1]);
        // He goes there by himself while somebody else leads.
        match.Open("own way");
        players.First.Do(static _ => MatchGame.LoadLevel());
        players.Until(game => game.Backend.PlayFabId != ids[0] || Lobby is { InGame: true });
        players.Second.Do(static game =>
        {
            // To him the party plays no match.
            Lobby!.SendLobbyInfoToMembers(false);
            game.Parties.Leave(Lobby, fromGameEnd: false);
        });
        players.Until(game => game.Backend.PlayFabId == ids[1] || Lobby is { InGame: true } party && party.LobbyOwner == ids[0]);
    }

    [Fact]
    public void A_leader_outside_the_partys_match_hears_of_its_end()
    {
        using var match = new MatchGame(server, 3, MatchGame.Dummies);
        var players = match.Players;
        var ids = Gather(players);
        match.Open("called");
        match.Join(players.All[2], "called");
        players.First.Do(static _ => Lobby!.WaitPlayersInRoom = true);
        foreach (var player in players.All.Where(player => player != players.Second))
            player.Do(static _ => MatchGame.LoadLevel());
        players.Until(game => game.Backend.PlayFabId == ids[1] || GameModeManager.CurrentGameMode is { IsClockRunning: true } && Lobby is { InGame: true });
        players.First.Do(static game =>
        {
            // A member's question brings the match's state to all. Then the leader goes while he still calls them.
            Lobby!.SendLobbyInfoToMembers(false);
            game.Parties.Leave(Lobby, fromGameEnd: false);
        });
        players.Until(game => game.Backend.PlayFabId == ids[0] || Lobby is { InGame: true, WaitPlayersInRoom: false } party && party.LobbyOwner == ids[1]);
        players.First.Do(static _ => MatchGame.Mode.GameTimeLeft = 0);
        players.Until(game => game.Backend.PlayFabId != ids[1] || Lobby is { InGame: false, StartGameTime: 0 });
    }

    [Fact]
    public void Any_member_shows_the_way_into_the_partys_match()
    {
        using var match = new MatchGame(server, 2, MatchGame.Dummies);
        var players = match.Players;
        var ids = Gather(players);
        players.Together(game => game.Friends.RemoveFriend(ids[game.Backend.PlayFabId == ids[0] ? 1 : 0]));
        match.Open("missed");
        players.First.Do(static _ => MatchGame.LoadLevel());
        players.Until(game => game.Backend.PlayFabId != ids[0] || GameModeManager.CurrentGameMode is { IsClockRunning: true });
        var room = "";
        players.Second.Do(_ =>
        {
            App.Instance.Subscribe(NotificationType.ShowView, (_, sent) =>
            {
                if (sent is ShowViewNotificationParams { ViewName: ViewName.SearchMatchDialog } shown)
                    room = SearchMatchData.Read(shown.Data)!.RoomName;
            });
            App.Instance.Get<IFriendService>()!.JoinPartyGame();
        });
        players.Until(_ => room == "missed", patience: 40);
    }

    /// <summary>The server hasn't told the member's name yet, and only a stranger's invitation waits for that.</summary>
    [Fact]
    public void A_guest_comes_in_right_behind_the_word_that_announces_him()
    {
        using var players = new OnlinePlayers(server, 1);
        players.MeetInChat();
        players.First.Do(game =>
        {
            game.Parties.Open(null, null);
            Lobby!.AddMember("member", "Member", 0, 0);
            Chat.ReceiveMessage("member", Chat.CreateMessage(ChatMessageType.InviteToLobby, null, [Lobby.LobbyOwner, null, "guest", "Guest"]), null);
            Chat.ReceiveMessage("guest", Chat.CreateMessage(ChatMessageType.JoinLobby, null, [0, ""]), null);
            Assert.Equal(3, Lobby.MembersCount);
        });
    }

    [Fact]
    public void Who_was_away_from_his_party_reads_what_was_said_there()
    {
        using var players = new OnlinePlayers(server, 2);
        players.Second.Do(static game => game.World.LayViews());
        var leader = Gather(players)[0];
        players.Until(game => game.Backend.PlayFabId == leader || World.Current.Find<TeamLobbyScreen>() is not null);
        var isHeard = false;
        players.Second.Do(_ =>
        {
            Chat.AddPublishMessageListener(Lobby!.LobbyID, (_, _, _) => isHeard = true);
            App.Instance.Dispatch(NotificationType.CloseView, CloseViewNotificationParams.Get(ViewName.TeamLobbyScreen, instant: true));
        });
        players.Until(static _ => World.Current.Find<TeamLobbyScreen>() is null);

        players.First.Do(static _ => Chat.Send(Lobby!.LobbyID, ChatMessageType.PublishChat, null, "hurry up"));
        players.Until(_ => isHeard);
        players.First.Do(static game => game.Parties.Leave(Lobby, fromGameEnd: false));
        players.Until(game => game.Backend.PlayFabId == leader || Lobby is { IsShared: false });
        players.Second.Do(static game =>
        {
            App.Instance.Get<PartyService>()!.OnAddToLobby(Lobby!.LobbyOwner, "late", "Late", 0, 0);
            App.Instance.Dispatch(NotificationType.ShowView, ShowViewNotificationParams.Get(ViewName.TeamLobbyScreen));
            game.Until(static () => World.Current.Find<TeamLobbyScreen>()?.chatWidget?.Owner.GetAllInChildren<TextChatWidgetItem>().Select(static row => row.textField!.Text).ToList() is { } lines
                && lines.Exists(static line => line.Contains("hurry up")) && lines.Exists(static line => line.Contains(" left"))
                && lines.Exists(static line => line.Contains(" is the new leader")) && lines.Exists(static line => line.Contains("Late joined")));
        });
    }

    [Fact]
    public void Who_comes_back_into_a_party_reads_once_what_is_said_from_then_on()
    {
        using var players = new OnlinePlayers(server, 2);
        players.Second.Do(static game => game.World.LayViews());
        var leader = Gather(players)[0];
        Say("hurry up");
        players.Second.Do(static game => game.Parties.Leave(Lobby, fromGameEnd: false));
        players.Until(game => game.Backend.PlayFabId != leader || Lobby is { IsShared: false });
        players.Second.Do(_ => Parties.Ask(leader));
        players.Until(static _ => Lobby is { IsShared: true });
        Say("welcome back");
        Assert.Equal(["welcome back"], players.Second.Do(static _ => ChatHistory.Lines.Where(static line => line.Name is not null).Select(static line => line.Message).ToList()));

        void Say(string line)
        {
            players.Until(game => game.Backend.PlayFabId == leader || (World.Current.Find<TeamLobbyScreen>() is not null && Chat.CanChatInChannel(Lobby!.LobbyID)));
            players.First.Do(_ => Chat.Send(Lobby!.LobbyID, ChatMessageType.PublishChat, null, line));
            players.Until(game => game.Backend.PlayFabId == leader || ChatHistory.Lines.Any(said => said.Message == line));
        }
    }

    [Fact]
    public void The_chat_tells_of_a_members_microphone_when_it_changes()
    {
        using var players = new OnlinePlayers(server, 2);
        players.Second.Do(static game => game.World.LayViews());
        var leader = Gather(players)[0];
        players.First.Do(static _ =>
        {
            Platforms.Microphone = new PlayedMicrophone(440);
            Voice.ConnectNow(Lobby!.Talk);
        });
        players.Until(game => Voice.IsConnected && (game.Backend.PlayFabId == leader || Voice.FindSpeaker(leader) is not null));
        players.First.Do(_ => Voice.SetMute(leader, false));
        UntilTold("on");

        // Neither the page, opened anew, nor a newer copy of the party makes it news again.
        players.Second.Do(static _ => World.Current.Find<TeamLobbyScreen>()!.HandleCloseButton());
        players.First.Do(static game => game.Data.PlayerName = "Rook");
        players.Until(_ => Lobby!.OwnerName == "Rook" && World.Current.Find<TeamLobbyScreen>() is null);
        players.Second.Do(static _ => App.Instance.Get<PartyService>()!.ShowPage());
        players.Until(game => game.Backend.PlayFabId == leader || World.Current.Find<TeamLobbyScreen>() is not null);
        players.First.Do(_ => Voice.SetMute(leader, true));
        UntilTold("off");
        Assert.Equal(2, players.Second.Do(static _ => ChatHistory.Lines.Count(static line => line.Message.Contains("microphone"))));

        void UntilTold(string state) =>
            players.Until(game => game.Backend.PlayFabId == leader || ChatHistory.Lines.Any(line => line.Message.EndsWith($"turned the microphone {state}")));
    }

    [Fact]
    public void Whoever_is_not_let_in_reads_at_once_by_whom()
    {
        using var players = new OnlinePlayers(server, 2);
        players.MeetInChat();
        var leader = players.First.Do(static game =>
        {
            game.Parties.Open(null, null);
            return (Id: game.Backend.PlayFabId!, Name: game.Data.PlayerName);
        });
        FriendNewsParams? read = null;
        players.Second.Do(_ =>
        {
            App.Instance.Subscribe(NotificationType.OnFriendRecivedInfo, (_, sent) => read = (FriendNewsParams)sent!);
            Parties.Ask(leader.Id);
        });
        players.Until(_ => read is not null);
        // Without an answer only the names of friends are known.
        Assert.Equal((FriendRecivedInfoType.RefusedByLobby, leader.Name), (read!.Type, read.FriendName));
    }

    [Fact]
    public void Friends_hear_when_it_is_too_late_to_follow_into_a_match()
    {
        using var match = new MatchGame(server, 2, MatchGame.Dummies);
        var players = match.Players;
        players.MeetInChat();
        Befriend(players);
        var friend = Id(players.First);
        players.Second.Do(game => game.Friends.AddFriend(friend, FriendStatus.Confirmed, "Rook", 0, true));
        match.Begin("clock");
        players.First.Do(static _ =>
        {
            MatchGame.Mode.GameTimeLeft = 110;
            Chat.SetOnlineStatus(OnlineStatus.Playing);
        });
        players.Until(game => game.Backend.PlayFabId == friend || Record() is { onlineStatus: OnlineStatus.Playing, joinGameDisabled: false });
        players.First.Do(static _ => MatchGame.Mode.GameTimeLeft = 80);
        players.Until(game => game.Backend.PlayFabId == friend || Record() is { joinGameDisabled: true });

        UserFriendRecord? Record() => UserDBManager.userFriends.GetFriendRecord(friend, false);
    }

    /// <summary>What a leader without a line does. Only a leader tells the others, so she follows somebody else meanwhile.</summary>
    private static void RemoveUnheard(string memberId)
    {
        var (party, leader) = (Lobby!, Lobby!.LobbyOwner);
        OwnerOf(party) = party.GetLobbyMembers().First(member => member.UserId != leader && member.UserId != memberId).UserId;
        party.RemoveMember(memberId);
        OwnerOf(party) = leader;
    }

    /// <summary>Who owns the party by this copy, which may have missed something.</summary>
    [UnsafeAccessor(UnsafeAccessorKind.Field, Name = "lobbyOwner")]
    private static extern ref string OwnerOf(TeamLobby party);

    /// <summary>All are friends and in the first one's party.</summary>
    /// <returns>Their ids.</returns>
    private static string[] Gather(OnlinePlayers players)
    {
        players.MeetInChat();
        Befriend(players);
        var ids = players.All.Select(Id).ToArray();
        players.First.Do(static game => game.Parties.Open(null, null));
        // One after another, as their order says who leads next.
        for (var count = 1; count < ids.Length; count++)
        {
            players.All[count].Do(_ => Parties.Ask(ids[0]));
            players.Until(game => Array.IndexOf(ids, game.Backend.PlayFabId) > count || Lobby?.MembersCount == count + 1);
        }
        players.Until(_ => Chat.CanChatInChannel(Lobby!.LobbyID));
        return ids;
    }

    private static void Befriend(OnlinePlayers players)
    {
        var ids = players.All.Select(Id).ToArray();
        players.Together(game =>
        {
            foreach (var id in ids)
                if (id != game.Backend.PlayFabId)
                    game.Friends.AddFriend(id, FriendStatus.Confirmed, "Friend", 0, true);
        });
    }

    private static string Id(GameThread<PlayerGame> player) => player.Do(game => game.Backend.PlayFabId!);
}
