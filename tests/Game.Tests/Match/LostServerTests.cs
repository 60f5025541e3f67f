/*
 * Puts a player in the lobby, tells his chat that the connection is gone, lets time pass and
 * checks what Play and the party's page then offer him. No real chat server takes part: EnterLobby
 * hands back the chat service as IChatTarget, and the tests call OnConnected and OnDisconnected on
 * it themselves. The backend's address leads to a local port where nobody answers. EnterLobby has
 * to come first in each test, since the screens and services it prepares are used right after it.
 */
using System.Net;
using System.Net.Sockets;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Lobby;
using Sixfold.Game.Match;
using Sixfold.Game.Social;
using Sixfold.Game.Tests.Core;
using Sixfold.Game.Tests.Profiles;
using Sixfold.Game.Ui;
using Sixfold.Online;
using Sixfold.Online.Backend;
using Sixfold.Online.Chat;

namespace Sixfold.Game.Tests.Match;

/// <summary>A player in the lobby whose server is gone, and with it his party, or the match that he dropped out of.</summary>
public sealed class LostServerTests : IDisposable
{
    /// <summary>
    /// Port 0 lets the system choose a free one. Connections come about, but nobody accepts or
    /// answers them; only after Stop are they refused, which the last test makes use of.
    /// </summary>
    private readonly TcpListener silentServer = new(IPAddress.Loopback, 0);
    private readonly PlayerGame game;

    public LostServerTests()
    {
        // Has to come before the port is read, which is still 0 until the listener has started.
        silentServer.Start();
        game = new PlayerGame(server: new ServerAddress("127.0.0.1", ((IPEndPoint)silentServer.LocalEndpoint).Port));
    }

    public void Dispose()
    {
        silentServer.Dispose();
        game.Dispose();
    }

    /// <summary>
    /// The cause null means that the chat was never connected; the failure is then reported as
    /// Lost. After a lost line the player gets bots at 46 s but not at once, after a stopped server
    /// even at 0 s.
    /// </summary>
    [Theory]
    [Provokes("[Sixfold.Game.Players.PlayFabService]")]
    // It may be back in a moment, with all others.
    [InlineData("leads a party", DisconnectCause.Lost, 0, false)]
    [InlineData("has a way back", DisconnectCause.Lost, 0, false)]
    [InlineData("leads a party", DisconnectCause.Lost, 60, true)]
    [InlineData("has a way back", DisconnectCause.Lost, 60, true)]
    // The search itself waits for the last seconds.
    [InlineData("leads a party", DisconnectCause.Lost, 46, true)]
    [InlineData("leads a party", DisconnectCause.ServerStopped, 0, true)]
    [InlineData("leads a party", DisconnectCause.ServerStopped, 15, true)]
    [InlineData("leads a party on its page", DisconnectCause.ServerStopped, 15, true)]
    [InlineData("is in a party", DisconnectCause.ServerStopped, 15, true)]
    [InlineData("has a way back", DisconnectCause.ServerStopped, 15, true)]
    // The program was stopped in the match, and has only begun to look for the server.
    [InlineData("has a way back", null, 0, false)]
    [InlineData("has a way back", null, 60, true)]
    public void Play_leads_to_bots_once_nobody_can_wait_for_the_others_any_more(string who, DisconnectCause? cause, int seconds, bool playsBots)
    {
        var chat = EnterLobby(isConnected: cause is not null);
        if (who == "has a way back")
        {
            (UserDBManager.userDevice.Current.lastRoom, UserDBManager.userDevice.Current.lastRoomTime) = ("fight", DateTime.UtcNow);
        }
        else
        {
            // The second member gives the party somebody to wait for. Handing it over to her turns
            // the player from leader into member.
            game.Parties.Open(null, null);
            game.Parties.Current!.AddMember("b", "Bea", 0, 0);
            if (who == "is in a party")
                game.Parties.Current.TransferOwnershipTo("b");
        }

        chat.OnDisconnected(cause ?? DisconnectCause.Lost);
        game.Frames(seconds, 1);
        // Subscribed only after the time has passed, so alerts from the wait itself don't count,
        // just those that follow the click.
        var told = new List<string?>();
        App.Instance.Subscribe(NotificationType.ShowAlert, (_, sent) => told.Add((sent as ShowAlertNotificationParams)?.Title));
        if (who == "leads a party on its page")
            new SearchMatchData(GameModes.Deathmatch, (int)SceneIds.TeamdeathMatchLevels.Farm) { IsParty = true }.Show();
        else
            game.World.Find<LobbyScreen>()!.OnPlayButtonClick();
        // An alert or a room ends the wait, whichever comes first. With bots there must be no
        // alert at all, otherwise exactly the one.
        game.Until(() => told.Count > 0 || Network.Client.CurrentRoom is not null);
        Assert.Equal(playsBots ? [] : ["No connection"], told);
        // It goes on once the server is back.
        Assert.Equal(who == "has a way back", game.Parties.Current is not { IsShared: true, WaitPlayersInRoom: false });
    }

    [Fact]
    [Provokes("[Sixfold.Game.Players.PlayFabService]")]
    public void A_member_whose_leader_is_gone_with_the_server_reads_how_he_plays_now()
    {
        var chat = EnterLobby();
        game.Parties.Open(null, null);
        game.Parties.Current!.AddMember("b", "Bea", 0, 0);
        game.Parties.Current.TransferOwnershipTo("b");
        App.Instance.Dispatch(NotificationType.ShowView, ShowViewNotificationParams.Get(ViewName.TeamLobbyScreen));
        game.Until(() => game.World.Find<TeamLobbyScreen>() is not null);
        Assert.Equal("The leader starts the match.", Read());
        // Set by hand, as if the leader had begun. The page shows its blocker once
        // UpdateLobbyTeams has been sent.
        game.Parties.Current.WaitPlayersInRoom = true;
        App.Instance.Dispatch(NotificationType.UpdateLobbyTeams);
        Assert.True(game.World.Find<TeamLobbyScreen>()!.blocker!.IsActive);
        chat.OnDisconnected(DisconnectCause.ServerStopped);
        game.Frames(17, 1);
        // The match that was about to start no longer comes.
        Assert.False(game.World.Find<TeamLobbyScreen>()!.blocker!.IsActive);
        Assert.Equal("As long as you aren’t connected to the server, you play against bots.", Read());
        // Taken back before the connection returns, so the text read next is that of a party whose
        // match isn't about to start.
        game.Parties.Current.WaitPlayersInRoom = false;
        chat.OnConnected();
        game.Frames(2, 1);
        Assert.Equal("The leader starts the match.", Read());

        // Looks the page up anew at each call. Without a field it gives null, which fails the
        // comparison.
        string? Read() => game.World.Find<TeamLobbyScreen>()!.memberField?.Text;
    }

    /// <summary>Its machine refuses connections, which a broken line can't do.</summary>
    [Fact]
    [Provokes("[Sixfold.Game.Players.PlayFabService]")]
    public void A_server_that_was_killed_is_awaited_no_longer_than_one_that_stops()
    {
        var chat = EnterLobby();
        // From here on the port refuses at once. The login must follow, so that it meets the
        // refusal and not the silence; then 15 s are enough although the cause is only Lost.
        silentServer.Stop();
        game.Ask<LoginAnswer?>(game.Backend.LoginPlayFab);
        chat.OnDisconnected(DisconnectCause.Lost);
        game.Frames(15, 1);
        Assert.True(App.Instance.Get<IChatService>()!.HasLostServer);
    }

    /// <summary>
    /// Finishes the tutorials, sets an account and waits until the lobby's screen is there. With
    /// isConnected false the chat never hears of a connection, as after a start without a server.
    /// </summary>
    private IChatTarget EnterLobby(bool isConnected = true)
    {
        game.User.isBattleTutorialFinished = game.User.isMetaTutorialFinished = true;
        game.World.Module<PlayerBackend>().AccountId = "me";
        game.World.LayViews();
        game.World.LoadScene(SceneIds.Lobby);
        game.Until(() => game.World.Find<LobbyScreen>() is not null);
        IChatTarget chat = App.Instance.Get<ChatService>()!;
        if (isConnected)
            chat.OnConnected();
        return chat;
    }
}
