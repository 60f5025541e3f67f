using System.Diagnostics;
using Sixfold.Game.Combat;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Lobby;
using Sixfold.Game.Match;
using Sixfold.Game.Parties;
using Sixfold.Game.Social;
using Sixfold.Game.Tests.Profiles;
using Sixfold.Game.Ui;
using Sixfold.Online.Rooms;
using Sixfold.Server.Tests;
using static Sixfold.Game.Tests.Parties.LobbyFriends;

namespace Sixfold.Game.Tests.Parties;

/// <summary>Whatever friends do first to get together, they end in one party, and each is told what the others did.</summary>
[Collection(nameof(Alone))]
public sealed class MeetingTests(TestServer server) : IClassFixture<TestServer>
{
    private static readonly (string Name, Action<LobbyFriends> Do)[] FirstSteps =
    [
        ("both open a party, and one joins the other", static friends =>
        {
            BothOpen(friends);
            Assert.True(friends.Join(0, 1));
            friends.UntilTogether(0, 1);
            // They want to hear each other, also the player who has left the own party for this one.
            Pass(friends);
            Assert.All(friends.Players.All, static player => Assert.False(player.Do(static _ => App.Instance.Get<MusicService>()!.IsEnabled)));
        }),
        ("both open a party, and one invites the other", static friends =>
        {
            BothOpen(friends);
            Assert.True(friends.Invite(0, 1));
            friends.Accept(1);
        }),
        ("both join each other at once", static friends =>
        {
            BothOpen(friends);
            Assert.True(friends.Join(0, 1) && friends.Join(1, 0));
        }),
        ("one has just closed his party as they join each other", static friends => JoinAsOneCloses(friends, 0)),
        ("the other one has", static friends => JoinAsOneCloses(friends, 1)),
        ("both invite each other at once", static friends => Assert.True(friends.Invite(0, 1) && friends.Invite(1, 0))),
        ("they part again while one still reads, and call each other anew", static friends =>
        {
            Assert.True(friends.Invite(0, 1) && friends.Invite(1, 0));
            // When two invite each other, the one with the greater id joins the other. The host's game stands still while the guest's
            // answers everything.
            var (host, guest) = string.CompareOrdinal(friends.Ids[0], friends.Ids[1]) < 0 ? (0, 1) : (1, 0);
            PassAlone(friends, guest);
            friends.Players.Until(game => game != friends[host] || Party!.IsShared);
            friends.Players.All[guest].Do(static game => game.Until(static () => Party!.IsShared));
            PassAlone(friends, host);
            friends.Players.Together(static game => game.Parties.Leave(Party, fromGameEnd: false));
            OpenAndInvite(friends, host, guest);
            friends.UntilRead(guest, "invites you");
            OpenAndInvite(friends, guest, host);
        }),
        ("one is invited, and invites in turn", static friends =>
        {
            Assert.True(friends.Invite(0, 1));
            friends.UntilRead(1, "invites you");
            OpenAndInvite(friends, 1, 0);
        }),
        ("the same the other way round", static friends =>
        {
            Assert.True(friends.Invite(1, 0));
            friends.UntilRead(0, "invites you");
            OpenAndInvite(friends, 0, 1);
        }),
        ("one was just thrown out, and comes again", static friends =>
        {
            friends.Gather(0, 1);
            friends.Players.First.Do(_ => Party!.RemoveMember(friends.Ids[1]));
            friends.UntilRead(1, "You’re no longer in this party");
            Assert.True(friends.Join(1, 0));
        }),
        ("one invites and looks around until the other answers", static friends =>
        {
            Assert.True(friends.Invite(0, 1));
            friends.Players.First.Do(static game => game.World.Find<TeamLobbyScreen>()!.OnEscape());
            Pass(friends);
            foreach (var tab in (MainMenuTab[])[MainMenuTab.Arsenal, MainMenuTab.Lobby])
            {
                friends.GoTo(0, tab);
                Pass(friends);
            }
            friends.Accept(1);
        }),
    ];

    [Fact]
    public void Every_first_step_brings_two_friends_into_one_party() =>
        Cases.Run(FirstSteps, static step => step.Name, () => new LobbyFriends(server), static (friends, step) =>
        {
            step.Do(friends);
            friends.UntilTogether(0, 1);
            friends.Part();
        });

    [Fact]
    public void Whoever_waits_for_another_reads_why_he_does_not_come()
    {
        using var friends = new LobbyFriends(server, 3);

        // The first invites the second, and quits before the second answers.
        Assert.True(friends.Invite(0, 1));
        friends.UntilRead(1, "invites you");
        friends.Players.First.Do(static game => game.World.Find<TeamLobbyScreen>()!.OnLeaveButtonClick());
        friends.Players.Until(static game => Party is null);
        friends.Accept(1);
        friends.UntilRead(1, "The party is over");

        // Then the second is in a party with the third, so it is more than a party of one.
        friends.Part();
        friends.Gather(2, 1);
        friends.OpenParty(0);
        Assert.True(friends.Invite(0, 1));
        friends.UntilRead(0, "can’t join your party now");

        // The two part, and the one who looks at another page is told so.
        friends.GoTo(2, MainMenuTab.Arsenal);
        Pass(friends);
        friends.Players.Second.Do(static game => game.World.Find<TeamLobbyScreen>()!.OnLeaveButtonClick());
        friends.UntilRead(2, "has left, so the party is over");
        friends.Players.Until(static game => Party is not { IsShared: true });
        Pass(friends);
        Assert.Null(friends.Players.All[2].Do(static _ => Party));
    }

    [Fact]
    public void Play_leads_a_member_to_his_party_whose_map_stays_when_another_leads()
    {
        using var friends = new LobbyFriends(server);
        friends.Gather(0, 1);
        friends.Players.First.Do(static _ => Party!.MapType = (int)SceneIds.TeamdeathMatchLevels.Bank);
        friends.Players.Until(static _ => Party!.MapType == (int)SceneIds.TeamdeathMatchLevels.Bank);
        friends.GoTo(1, MainMenuTab.Lobby);
        friends.Players.Until(game => game != friends[1] || game.World.Find<LobbyScreen>() is not null);
        friends.Players.Second.Do(static game => game.World.Find<LobbyScreen>()!.OnPlayButtonClick());
        friends.Players.Until(static game => game.World.Find<TeamLobbyScreen>() is not null);
        Assert.False(friends.Players.Second.Do(static _ => App.Instance.Get<INetService>()!.IsSearching));

        // The new leader looks at another page, and is told that the others wait for a start.
        friends.GoTo(1, MainMenuTab.Arsenal);
        friends.Players.Until(game => game != friends[1] || game.World.Find<TeamLobbyScreen>() is null);
        friends.Players.First.Do(_ => Party!.TransferOwnershipTo(friends.Ids[1]));
        friends.Players.Until(game => Party!.IsOwner == (game == friends[1]));
        friends.UntilRead(1, "made you the leader");
        friends.GoTo(1, MainMenuTab.Lobby);
        friends.Players.Until(game => game != friends[1] || game.World.Find<TeamLobbyScreen>() is null);
        friends.OpenParty(1);
        Pass(friends);
        Assert.All(friends.Players.All, static player => Assert.Equal((int)SceneIds.TeamdeathMatchLevels.Bank, player.Do(static _ => Party!.MapType)));
    }

    [Fact]
    public void Accepting_as_a_match_is_found_leaves_nobody_alone_in_its_room()
    {
        using var friends = new LobbyFriends(server);
        Assert.True(friends.Invite(0, 1));
        friends.UntilRead(1, "invites you");
        friends.Players.Second.Do(static game =>
        {
            game.World.Find<LobbyScreen>()!.OnPlayButtonClick();
            game.Until(static () => Network.Client.CurrentRoom is not null);
            App.Instance.Get<INetService>()!.SetWaitingComplete();
            game.Until(static () => App.Instance.Get<DialogsService>()!.GetOpenedDialogByName(ViewName.SearchMatchDialog) is not null);
        });
        friends.Accept(1);
        friends.UntilTogether(0, 1);
        Pass(friends, seconds: 3);
        friends.Players.Second.Do(static game =>
        {
            Assert.Equal((SceneIds.Lobby, ClientState.Disconnected), (game.World.ActiveScene.Name, Network.Client.State));
            Assert.True(game.World.Find<TeamLobbyScreen>()!.Owner.IsActiveInHierarchy);
        });
    }

    /// <summary>Strangers have left its owner without a fight.</summary>
    [Fact]
    public void A_party_that_keeps_away_from_strangers_plays_together()
    {
        using var friends = new LobbyFriends(server);
        friends.Gather(0, 1);
        friends.GoTo(0, MainMenuTab.Lobby);
        friends.Players.Until(game => game != friends[0] || game.World.Find<LobbyScreen>() is not null);
        friends.Players.First.Do(static game =>
        {
            var rooms = App.Instance.Get<INetService>()!;
            foreach (var next in (Action[])[rooms.GiveUp, rooms.SetWaitingComplete])
            {
                game.World.Find<LobbyScreen>()!.OnPlayButtonClick();
                game.Until(static () => Network.Client.CurrentRoom is not null);
                next();
                game.Until(static () => Network.Client.State == ClientState.Disconnected || GameModeManager.CurrentGameMode is not null);
            }
        });
        friends.Players.Until(static _ => GameModeManager.CurrentGameMode is { playerSpawnState: PlayerSpawnStates.Spawned }, patience: 60);
        Assert.All(friends.Players.All, static player => Assert.True(player.Do(static _ => Network.Client.CurrentRoom is { PlayerCount: 2, IsClosed: true })));
    }

    /// <summary>Where a member may be when the party's owner starts the match.</summary>
    private static readonly (string Name, Action<PlayerGame> Go)[] Places =
    [
        ("in the lobby", static _ => { }),
        ("on the range", static game =>
        {
            RangeVisit.Begin();
            game.Until(static () => RangeVisit.IsOpen && Network.Client.CurrentRoom is not null);
        }),
        ("on his way to the range", static _ => RangeVisit.Begin()),
        ("on his way back", static game =>
        {
            RangeVisit.Begin();
            game.Until(static () => RangeVisit.IsOpen && Network.Client.CurrentRoom is not null);
            App.Instance.Get<INetService>()!.LeaveRoom();
            game.Until(static () => SceneIds.IsInMenus);
        }),
    ];

    [Fact]
    public void A_member_follows_his_leader_from_wherever_he_is()
    {
        var (called, alerts) = ("", 0);
        Cases.Run(Places, static place => place.Name, Gather, (friends, place) => friends.Players.Second.Do(game =>
        {
            alerts = 0;
            place.Go(game);
            App.Instance.Get<IPartyService>()!.OnStartLobbyGame(friends.Ids[0], "Player 1", 0, 4, place.Name, "here");
            game.Until(() => called == place.Name);

            // The room doesn't exist, so the player gets a complete lobby again.
            game.Until(() => alerts == 1);
            game.Until(() => game.World.Find<MainMenu>() is { IsSeen: true } && game.World.Find<MainMenuWidget>() is not null && game.World.Find<LobbyScreen>() is not null);
            Assert.Equal(2, Party!.MembersCount);
        }));

        LobbyFriends Gather()
        {
            var friends = new LobbyFriends(server);
            friends.Gather(0, 1);
            friends.Players.Second.Do(_ =>
            {
                App.Instance.Subscribe(NotificationType.ShowView, (_, sent) =>
                {
                    if (sent is ShowViewNotificationParams { ViewName: ViewName.SearchMatchDialog } shown)
                        called = SearchMatchData.Read(shown.Data)!.RoomName;
                });
                App.Instance.Subscribe(NotificationType.ShowAlert, (_, _) => alerts++);
            });
            return friends;
        }
    }

    /// <summary>What three do in the same moment, and who is in one party afterwards.</summary>
    private static readonly (string Name, Action<LobbyFriends> Do, int[] Together)[] Crossings =
    [
        ("two from one party call the third, who calls one of them", static friends =>
        {
            friends.Gather(0, 1);
            friends.OpenParty(2);
            Assert.True(friends.Invite(0, 2) && friends.Invite(1, 2) && friends.Invite(2, 0));
        }, [0, 1, 2]),
        ("a member and the third call each other", static friends =>
        {
            friends.Gather(0, 1);
            friends.OpenParty(2);
            Assert.True(friends.Invite(1, 2) && friends.Invite(2, 1));
        }, [0, 1, 2]),
        ("one is called by two, and goes to one", static friends =>
        {
            Assert.True(friends.Invite(0, 2) && friends.Invite(1, 2));
            friends.UntilRead(2, "Player 1 invites you");
            friends.UntilRead(2, "Player 2 invites you");
            friends.Accept(2);
            friends.Players.Until(game => game != friends[2] || Party is { IsShared: true });
            friends.Accept(2);
            var other = friends.Players.First.Do(static _ => Party!.IsShared) ? 1 : 0;
            friends.UntilRead(other, "Player 3 can’t join your party now");
        }, []),
    ];

    [Fact]
    public void Three_who_call_each_other_at_once_find_together() =>
        Cases.Run(Crossings, static crossing => crossing.Name, () => new LobbyFriends(server, 3), static (friends, crossing) =>
        {
            crossing.Do(friends);
            if (crossing.Together.Length > 0)
                friends.UntilTogether(crossing.Together);
            Pass(friends);
            Assert.All(friends.Players.All, static player => Assert.NotNull(player.Do(static _ => Party)));
            friends.Part();
        });

    private static void BothOpen(LobbyFriends friends)
    {
        friends.OpenParty(0);
        friends.OpenParty(1);
        friends.Players.Until(static _ => UserDBManager.userFriends.All(static friend => friend.onlineStatus == OnlineStatus.InParty));
    }

    private static void JoinAsOneCloses(LobbyFriends friends, int who)
    {
        BothOpen(friends);
        friends.Players.All[who].Do(static game => game.Parties.Leave(Party, fromGameEnd: false));
        Assert.True(friends.Join(0, 1) && friends.Join(1, 0));
    }

    private static void OpenAndInvite(LobbyFriends friends, int who, int friend)
    {
        friends.OpenParty(who);
        Assert.True(friends.Invite(who, friend));
    }

    /// <summary>Time in which everything settles.</summary>
    private static void Pass(LobbyFriends friends, int seconds = 1)
    {
        for (var i = 0; i < 50 * seconds; i++)
            friends.Players.Step();
    }

    /// <summary>Real time, as messages need it, in which the others' games stand still.</summary>
    private static void PassAlone(LobbyFriends friends, int who) => friends.Players.All[who].Do(static game =>
    {
        var time = Stopwatch.StartNew();
        game.Until(() => time.ElapsedMilliseconds > 300);
    });
}
