/*
 * Plays team matches with one to three game clients on a test server, disturbs them, and compares
 * what the clients know afterwards. A test builds a MatchGame, begins a room, makes points with
 * Kill and steps the clients with Players.Until until a condition holds for each of them, which is
 * why many conditions let a disconnected client pass. Tests about the end of a match call
 * ListenForResults before it comes and then read Results, which like Standings has one entry per
 * client in player order. Lie and TellAheadOfTheMaster send false or late records that must not
 * spoil the count.
 */
using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Hud;
using Sixfold.Game.Match;
using Sixfold.Game.Parties;
using Sixfold.Game.Tests.Players;
using Sixfold.Game.Ui;
using Sixfold.Online;
using Sixfold.Online.Rooms;
using Sixfold.Server.Tests;
using Wait = Sixfold.Server.Tests.Wait;

namespace Sixfold.Game.Tests.Match;

/// <summary>
/// xUnit creates one PatientServer for the whole class, so the rooms of all these tests live on the
/// same server. Each test, and each case of a theory, therefore uses a room name of its own; keep
/// that when adding one.
/// </summary>
[Collection(nameof(Alone))]
public sealed class DeathmatchTests(PatientServer server) : IClassFixture<PatientServer>
{
    /// <summary>
    /// Must differ from the weapon the first player starts with, or finding it in his record after
    /// his return would prove nothing.
    /// </summary>
    private const int NewRifle = 42;

    /// <summary>
    /// The three provoked messages name the calls with which Lie begins. The second player sends
    /// them before the kills, so the exact counts at the end show that neither these calls nor his
    /// forged records had an effect.
    /// </summary>
    [Fact]
    [Provokes("Nobody hears GameEndRPC")]
    [Provokes("Nobody hears RemoveGameInfoRPC")]
    [Provokes("Nobody hears SendTeamRPC")]
    public void Everyone_counts_the_same_and_the_next_match_starts_anew()
    {
        // Both forms are set before the match begins, and each client must later report their mean
        // as PeoplesForm: (20 + 60) / 2 = 40.
        using var game = new MatchGame(server, 2, MatchGame.Dummies);
        game.Players.First.Do(one => one.User.form = 20);
        game.Players.Second.Do(one => one.User.form = 60);
        game.Begin("first");
        var before = game.Standings();
        Assert.Equal(before[0], before[1]);
        Assert.Equal(3, before[0].Count(one => one.Team == 0));
        AssertFacesDiffer();

        // The player who was ready first has team 0.
        var side = before[0].Single(one => one.Id == 1).Team;
        // Bots have negative ids and people positive ones. The friend is a bot on player 1's side;
        // the foe is a bot on the other side, where player 2 also is, so that he can help the foe
        // below.
        var (friend, foe) = (before[0].First(one => one.Id < 0 && one.Team == side).Id, before[0].First(one => one.Id < 0 && one.Team != side).Id);
        game.Players.Second.Do(_ => Lie(foe));
        // These four kills give the expected (kills, deaths, assists). Player 1 kills twice and
        // dies once: (2, 1, 0). Player 2 dies once and helps once: (0, 1, 1). The friend helps
        // once: (0, 0, 1). The foe kills player 1, dies by him and then by his own hand, which is
        // no kill: (1, 2, 0).
        game.Kill(1, 2, helpers: friend);
        game.Kill(1, foe);
        game.Kill(foe, 1, helpers: 2);
        game.Kill(foe, foe);

        game.Players.First.Do(_ => MatchGame.Mode.GameEnd());
        var titles = new string?[2];
        // The condition also collects: it runs on each client in turn, and each writes its own
        // titles into the entry for its actor number. An entry stays null while a title is
        // missing, so two clients that both know nothing do not pass as agreeing. Ordering by id
        // makes the joined strings comparable.
        game.Players.Until(
            _ =>
            {
                var known = MatchGame.Mode.playerGameInfos.OrderBy(static info => info.id).Select(static info => info.BattleTitle).ToList();
                titles[Network.Client.LocalPlayer.ActorNumber - 1] = known.Contains(null) ? null : string.Join(' ', known);
                return titles[0] is not null && titles[0] == titles[1];
            },
            patience: 40,
            what: "everyone knows everybody by the same title");
        game.Players.Step();
        var after = game.Standings();
        Assert.Equal(after[0], after[1]);
        Assert.Equal((2, 1, 0), Of(1));
        Assert.Equal((0, 1, 1), Of(2));
        Assert.Equal((0, 0, 1), Of(friend));
        Assert.Equal((1, 2, 0), Of(foe));
        foreach (var player in game.Players.All)
        {
            // TeamPoints is indexed by team number, so the two points of player 1's side stand
            // first only when that side is 0. The foe's suicide gives neither side a point.
            Assert.Equal(side == 0 ? [2, 1] : [1, 2], player.Do(_ => MatchGame.Mode.TeamPoints));
            Assert.Equal(40, player.Do(_ => MatchGame.Mode.PeoplesForm));
            Assert.Equal(player == game.Players.First, player.Do(one => one.Data.LigueScore > 0));
            // The format puts a plus before a gain, a minus before a loss and nothing before zero,
            // so 12 is expected as "+12". The entry at index 1 of the victory page must show each
            // client its own change.
            Assert.Equal(player.Do(one => $"{one.Data.LigueScore:+0;-0;0}"), player.Do(_ => World.Current.Find<BattleVictoryPage>()!.players[1].leagueResult!.Text));
            // The master's season counts only the master's own kills, not those of the bots that its client controls.
            Assert.Equal(player == game.Players.First ? 2 : 0, player.Do(one => one.User.battle_season_kills));
        }

        foreach (var player in game.Players.All)
            player.Do(_ => Network.Client.Disconnect());
        // The second match begins only when both clients have also let go of their game mode, so
        // that no count read afterwards can still come from the first match.
        game.Players.Until(_ => Network.Client.State == ClientState.Disconnected && GameModeManager.CurrentGameMode is null);
        game.Begin("second");
        Assert.All(game.Standings().SelectMany(all => all), one => Assert.Equal((0, 0, 0), (one.Kills, one.Deaths, one.Assists)));
        AssertFacesDiffer();

        // Chance alone would let two bots look alike in more than half of all matches.
        void AssertFacesDiffer() => Assert.Distinct(game.Players.First.Do(_ => MatchGame.Mode.playerGameInfos.Where(static info => info.IsBot).Select(static info => info.avatarId).ToList()));

        (int, int, int) Of(int id) => after[0].Where(one => one.Id == id).Select(one => (one.Kills, one.Deaths, one.Assists)).Single();
    }

    /// <summary>
    /// The master, player 1, is cut off, a bot keeps his place, and he comes back under a new actor
    /// number. Only his connection runs through the bad line, because Begin gets its address for
    /// him while the other two join directly.
    /// </summary>
    [Fact]
    public void A_match_survives_its_master_who_finds_his_place_again()
    {
        using var line = new BadNetwork(server.Server.Address.Port);
        using var game = new MatchGame(server, 3, MatchGame.Dummies);
        game.Begin("orphaned", line.Address);
        TellAheadOfTheMaster(game);
        var first = game.Standings()[0].Single(one => one.Id == 1);
        // All three clients must know this point before the line breaks. The later checks rely on
        // the others holding exactly one kill for player 1 when he vanishes.
        game.Kill(1, FoeOf(1));
        game.Players.Until(_ => MatchGame.Mode.TeamPoints.Sum() == 1 && MatchGame.Mode.GetPlayerGameInfoById(1)!.killCount == 1);

        // The server notices the broken line some seconds later. Until then there is no master who counts points.
        line.IsCut = true;
        game.Kill(2, FoeOf(2));
        // The kill from the time without a master must not be lost: 1 + 1 = 2 points. The id 1
        // must also be gone, since a bot with a negative id now has that place.
        game.Players.Until(_ => Network.Client.State == ClientState.Disconnected || (MatchGame.Mode.TeamPoints.Sum() == 2 && MatchGame.IsFull && MatchGame.Mode.GetPlayerGameInfoById(1) is null), patience: 30);
        var standIn = game.Standings()[1].Single(one => one.Name == first.Name);
        Assert.Equal((true, 1, first.Team), (standIn.Id < 0, standIn.Kills, standIn.Team));
        // Strangers take the places of plain bots.
        for (var strangers = 0; strangers < 3; strangers++)
        {
            game.Players.Second.Do(_ => MatchGame.Mode.GenerateTeam());
            game.Players.Until(_ => Network.Client.State == ClientState.Disconnected || MatchGame.IsFull, speed: 4);
        }

        line.IsCut = false;
        game.Players.First.Do(static one => one.User.SetIdWeaponUpgradeBySlot((int)WeaponClass.AssaultRifle, NewRifle, saveOnDisk: true));
        game.Join(game.Players.First, "orphaned");
        game.Players.First.Do(_ => MatchGame.LoadLevel());
        // The numbers 1 to 3 have been given out, so he returns as actor 4. The wait ends only
        // when each client has his old kill under the new number.
        game.Players.Until(_ => MatchGame.IsFull && MatchGame.Mode.GetPlayerGameInfoById(4) is { killCount: 1 }, patience: 40);
        Assert.All(game.Standings(), all => Assert.Equal(standIn with { Id = 4 }, all.Single(one => one.Name == first.Name)));
        game.Players.First.Do(_ => Assert.Equal((1, 0), MatchGame.Mode.GetOwnerPlayer()!.Before));
        foreach (var player in game.Players.All)
            player.Do(_ => Assert.Contains(NewRifle, MatchGame.Mode.GetPlayerGameInfoById(4)!.idWeaponUpgrades));

        game.Kill(4, FoeOf(4));
        game.Players.First.Do(_ => Assert.Equal(2, MatchGame.Mode.GetOwnerPlayer()!.killCount));
        // GetAnyCompleted can give another title at each call, so thirty draws are collected to
        // make an unwanted one likely to show. His kill after the return is his second in this
        // match and must not earn the title for a first strike.
        var titles = game.Players.First.Do(_ => Enumerable.Range(0, 30).Select(static _ => BattleStatsWatcher.GetAnyCompleted().GetTitle().Title).ToHashSet());
        Assert.DoesNotContain("ids_battle_title_first_strike", titles);

        // Picks a bot of the other team as the second client sees it, which also works while the
        // first is offline. The pattern "is var all" always matches and only names the list, so
        // the 0 is never returned.
        int FoeOf(int id) => game.Standings()[1] is var all ? all.First(one => one.Id < 0 && one.Team != all.Single(other => other.Id == id).Team).Id : 0;
    }

    /// <summary>His record arrives some time before his team, and the end may lie in between.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Who_comes_back_as_the_match_ends_is_told_his_own_result(bool isRecordAhead)
    {
        using var game = new MatchGame(server, 2, MatchGame.Dummies);
        var room = $"too late {isRecordAhead}";
        game.Begin(room);
        game.ListenForResults();
        // Without a team he would be counted for the first one.
        var own = game.Standings()[0].Single(static one => one is { Id: > 0, Team: 1 }).Id;
        // Turns the actor number, 1 or 2, into indexes: for own = 2 the leaver is at 1 and the
        // host at 2 - 2 = 0, for own = 1 it is the reverse. Results is read with the same two
        // expressions further down.
        var (leaver, host) = (game.Players.All[own - 1], game.Players.All[2 - own]);
        game.Kill(own, game.Standings()[0].First(static one => one is { Id: < 0, Team: 0 }).Id);
        game.Players.Until(_ => MatchGame.Mode.TeamPoints[1] == 1);
        // Taken before he disconnects, because this id still finds his record when a bot has taken
        // it over and the actor number has changed.
        var id = leaver.Do(static one => one.Backend.PlayFabId!);
        leaver.Do(static _ => Network.Client.Disconnect());
        game.Players.Until(_ => Network.Client.State == ClientState.Disconnected || (Network.Client.IsMasterClient && MatchGame.Mode.GetPlayerGameInfoByPlayfabId(id) is { IsBot: true }));

        game.Join(leaver, room);
        // He has joined but not loaded the level. The host thus ends the match while the returning
        // player is in the room without a game mode of his own.
        game.Players.Until(static _ => Network.Client.CurrentRoom!.PlayerCount == 2);
        host.Do(_ =>
        {
            if (isRecordAhead)
            {
                // Ties the bot's record to the actor number he has now and sends it before the
                // end. In the other case the match ends while the record still belongs to the bot.
                var info = MatchGame.Mode.GetPlayerGameInfoByPlayfabId(id)!;
                info.newId = Network.Client.CurrentRoom!.Players.Single(static player => !player.IsLocal).ActorNumber;
                MatchGame.Mode.SyncGameInfo(info);
            }
            MatchGame.Mode.GameEnd();
        });
        game.Players.Until(_ => game.Results[2 - own] is not null);
        // Loads only after the host has his result, so the player enters a match that is already
        // over and must still be told how it went.
        leaver.Do(static _ => MatchGame.LoadLevel());
        game.Players.Until(_ => game.Results[own - 1] is not null, patience: 40);
        var told = game.Results[own - 1]!;
        // His one kill was the only point, so his team won. The kill must stand under the id he is
        // told is his, and the match must count once as played and once as won.
        Assert.Equal(1, told.Standings.Single(one => one.Id == told.OwnId).Kills);
        leaver.Do(static one => Assert.Equal((1, 1), (one.Data.GamePlayCount, one.Data.WinsCount)));
    }

    /// <summary>The host's game stands still, though his line lives.</summary>
    [Fact]
    public void Who_comes_back_for_a_result_that_nobody_tells_is_soon_in_the_lobby()
    {
        using var game = new MatchGame(server, 2, MatchGame.Dummies);
        game.Begin("silent host");
        game.ListenForResults();
        var (host, leaver) = (game.Players.First, game.Players.Second);
        leaver.Do(static _ => Network.Client.Disconnect());
        game.Players.Until(static _ => Network.Client.State == ClientState.Disconnected || Network.Client.CurrentRoom!.PlayerCount == 1);
        game.Join(leaver, "silent host");
        host.Do(static _ => MatchGame.Mode.GameEnd());
        game.Players.Until(_ => game.Results[0] is not null);
        // The order matters: the host ends the match and has his own result first, and stops
        // before the other loads the level, so that nobody is left to answer him.
        game.Players.Frozen.Add(host);
        leaver.Do(static _ => MatchGame.LoadLevel());
        // The game mode must have been seen first. Otherwise the next wait could be met by a lobby
        // that he had not yet left.
        game.Players.Until(static _ => GameModeManager.CurrentGameMode is not null);
        game.Players.Until(static _ => SceneIds.IsInLobby, patience: 25);
        game.Players.Frozen.Clear();
    }

    /// <summary>
    /// Here "disappear" means that no record leads to a foe's character any more, although the
    /// records themselves remain.
    /// </summary>
    [Fact]
    public void Whose_foes_disappear_shortly_before_the_end_has_his_result()
    {
        using var game = new MatchGame(server, 1, MatchGame.Dummies);
        game.Begin("no foes left");
        game.ListenForResults();
        var begin = game.Players.First.Do(static _ => MatchGame.Mode.GameTime);
        game.Players.Until(_ => MatchGame.Mode.GameTime > begin + 5);
        // Shortens the match after it has run for a while, so that it ends by its own clock and
        // not by a call to GameEnd.
        game.Players.First.Do(static _ => MatchGame.Mode.GameTimeLeft = 12);
        game.Players.Until(_ =>
        {
            // Gives every record the view id of the player's own character. This is repeated at
            // each check until the result is there, and it is skipped while there is no mode or no
            // own record.
            if (GameModeManager.CurrentGameMode is { } mode && mode.GetOwnerPlayer() is { } own)
                mode.playerGameInfos.ForEach(info => info.photonViewId = own.photonViewId);
            return game.Results[0] is not null;
        }, patience: 40);
    }

    [Fact]
    public void Whose_line_breaks_as_the_match_is_declared_over_has_his_result_once()
    {
        using var line = new BadNetwork(server.Server.Address.Port);
        // Way leads the second player through the bad line, while Begin gives the master the
        // direct address. Cutting the line therefore strikes only the second.
        using var game = new MatchGame(server, 2, MatchGame.Dummies) { Way = line.Address };
        game.Begin("cut off", server.Server.Address);
        game.ListenForResults();
        game.Kill(2, game.Standings()[0] is var all ? all.First(one => one.Id < 0 && one.Team != all.Single(static own => own.Id == 2).Team).Id : 0);
        game.Players.Until(static _ => MatchGame.Mode.TeamPoints.Sum() == 1);
        game.Players.First.Do(static _ => MatchGame.Mode.GameEnd());
        // Both clients must know that the match is over before the cut. The second then has to
        // reach the same points without hearing more from the master.
        game.Players.Until(static _ => MatchGame.Mode.CurrentGameState == GameState.Finish);
        // The master's last word never arrives.
        line.IsCut = true;
        game.Players.Until(_ => game.Results.All(static result => result is not null), patience: 30);
        Assert.Equal(game.Results[0]!.Points, game.Results[1]!.Points);
        // Waits until the second client has noticed the loss; the first passes by its actor
        // number. Only then does the check below show that losing the connection neither counts
        // the match again nor closes the result screen.
        game.Players.Until(static _ => Network.Client.State == ClientState.Disconnected || Network.Client.LocalPlayer.ActorNumber == 1, patience: 30);
        game.Players.Step();
        game.Players.Second.Do(static one => Assert.Equal((1, 1, true), (one.Data.GamePlayCount, one.Data.WinsCount, World.Current.Find<GameInfoScreen>() is not null)));
    }

    [Fact]
    public void Whoever_plays_on_without_his_party_belongs_to_it_and_follows_its_leader_afterwards()
    {
        using var line = new BadNetwork(server.Server.Address.Port);
        using var game = new MatchGame(server, 1, MatchGame.Dummies) { Way = line.Address };
        game.Players.First.Do(static one => one.Parties.Open(null, null));
        game.Begin("deserted");
        game.Players.First.Do(static one => Assert.True(one.Parties.Current!.InGame));
        line.IsCut = true;
        // The only person in the match loses the server and plays on offline. From then on the
        // party must no longer count as being in a game.
        game.Players.Until(static _ => Network.Client.OfflineMode, patience: 30);
        game.Players.First.Do(static one =>
        {
            var party = one.Parties.Current!;
            Assert.False(party.InGame);
            party.AddMember("friend", "Friend", 0, 0);
            // With the lead handed to the friend, his start of a game must be accepted as the next
            // match, and the party must still be the same one.
            party.TransferOwnershipTo("friend");
            App.Instance.Get<IPartyService>()!.OnStartLobbyGame("friend", "Friend", 0, 4, "next", "here");
            Assert.Equal((party, "next"), (one.Parties.Current, App.Instance.Get<IPartyService>()!.NextMatch?.RoomName));
        });
    }

    /// <summary>
    /// In one case the match is ended while the client has not yet given up the connection, and
    /// again once it is offline. The counts of one match and one win show that the second call adds
    /// nothing.
    /// </summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Whoever_fights_only_bots_has_his_result_when_his_line_breaks_for_good(bool isOverMeanwhile)
    {
        using var line = new BadNetwork(server.Server.Address.Port);
        using var game = new MatchGame(server, 1, MatchGame.Dummies) { Way = line.Address };
        game.Begin($"lonely {isOverMeanwhile}");
        game.ListenForResults();
        line.IsCut = true;
        // Happens after the cut, so the server never hears of this kill. It must still appear in
        // the points and the standings of the offline result.
        game.Kill(1, game.Standings()[0] is var all ? all.First(one => one.Team != all.Single(static own => own.Id == 1).Team).Id : 0);
        if (isOverMeanwhile)
            game.Players.First.Do(static _ => MatchGame.Mode.GameEnd());
        game.Players.Until(static _ => Network.Client.OfflineMode, patience: 30);
        game.Players.First.Do(static _ => MatchGame.Mode.GameEnd());
        game.Players.Until(_ => game.Results[0] is not null);
        Assert.Equal((1, 1), (game.Results[0]!.Points.Sum(), game.Results[0]!.Standings.Single(static one => one.Id == 1).Kills));
        game.Players.First.Do(static one =>
        {
            Assert.Equal((1, 1), (one.Data.GamePlayCount, one.Data.WinsCount));
            App.Instance.Get<NetService>()!.LeaveRoom();
            one.Until(static () => SceneIds.IsInLobby);
        });
    }

    /// <summary>The others have heard that time is up, but not the last word.</summary>
    [Theory]
    [InlineData("stops the server")]
    [InlineData("leaves")]
    public async Task Whose_host_goes_as_the_match_is_declared_over_has_his_result(string goes)
    {
        using var game = new MatchGame(server, 3, MatchGame.Dummies);
        game.Begin(goes);
        game.ListenForResults();
        game.Kill(2, game.Standings()[0] is var all ? all.First(one => one.Id < 0 && one.Team != all.Single(static own => own.Id == 2).Team).Id : 0);
        game.Players.Until(static _ => MatchGame.Mode.TeamPoints.Sum() == 1);
        game.Players.First.Do(static _ => MatchGame.Mode.GameEnd());
        game.Players.Until(static _ => MatchGame.Mode.CurrentGameState == GameState.Finish);
        // Guards the premise: all know that time is up and nobody has a result yet. Had the
        // results already arrived, the departure of the host would test nothing.
        Assert.All(game.Results, static result => Assert.Null(result));
        if (goes == "leaves")
            game.Players.First.Do(static _ => Network.Client.Disconnect());
        else
            await server.Restart();
        // Skips the host, since one who has left need not get a result. The others must agree on
        // the single point from the kill above.
        game.Players.Until(_ => game.Results.Skip(1).All(static result => result is not null));
        Assert.All(game.Results.Skip(1), result => Assert.Equal(1, result!.Points.Sum()));
        game.Players.Second.Do(static one => Assert.Equal((1, 1), (one.Data.GamePlayCount, one.Data.WinsCount)));
    }

    [Fact]
    public void Who_loses_the_server_after_the_match_still_reads_his_result()
    {
        using var game = new MatchGame(server, 2, MatchGame.Dummies);
        game.Begin("left by its host");
        game.ListenForResults();
        game.Players.First.Do(_ => MatchGame.Mode.GameEnd());
        game.Players.Until(_ => game.Results.All(static result => result is not null));
        game.Players.Second.Do(one =>
        {
            // The server ends a player's connection when the same player connects again.
            using var other = new RoomClient();
            other.Connect(new RoomConnection([server.Server.Address], new Credentials(one.Backend.PlayFabId!, one.Backend.PhotonAuthToken!), "1"));
            // Both connections have to be served in the same loop: the second login needs polling
            // to get through, and the game must step to notice that it was thrown out. The tiny
            // step lets hardly any game time pass.
            Wait.Until(() => Network.Client.State == ClientState.Disconnected, () =>
            {
                other.Poll();
                one.World.Step(0.001f);
            });
            // Fifty steps of 0.02 are one second of game time, in which the game could react to
            // the loss. The result must still be on the screen, and leaving by hand must still
            // lead to the lobby.
            for (var i = 0; i < 50; i++)
                one.World.Step(0.02f);
            Assert.NotNull(World.Current.Find<GameInfoScreen>());

            App.Instance.Get<NetService>()!.LeaveRoom();
            one.Until(static () => SceneIds.IsInLobby);
        });
    }

    /// <summary>
    /// The place of the player who left is held by a bot that can still be asked in his name. A
    /// plain bot refuses, and its button stays usable.
    /// </summary>
    [Fact]
    public void Who_has_left_can_still_be_asked_to_be_a_friend_and_nobody_twice()
    {
        using var game = new MatchGame(server, 2, MatchGame.Dummies);
        game.Begin("friends");
        var left = game.Players.Second.Do(one => one.Backend.PlayFabId!);
        game.Players.Second.Do(_ => Network.Client.Disconnect());
        game.Players.Until(_ => Network.Client.State == ClientState.Disconnected || MatchGame.Mode.GetPlayerGameInfoByPlayfabId(left) is { IsBot: true });
        game.Players.First.Do(one =>
        {
            var told = new List<string?>();
            App.Instance.Subscribe(NotificationType.ShowAlert, (_, sent) => told.Add((sent as ShowAlertNotificationParams)?.Body));
            var bot = MatchGame.Mode.playerGameInfos.First(static info => info.IsPlainBot);
            // Each entry pairs a record with what the button must show after the click. The second
            // Offer opens a new widget, so the state has to come from the stored friendship and
            // not from the widget that was clicked.
            foreach (var (info, next) in new[] { (MatchGame.Mode.GetPlayerGameInfoByPlayfabId(left)!, (false, "Request sent")), (bot, (true, "Add friend")) })
            {
                Assert.Equal((true, "Add friend"), Offer(info, out var widget));
                widget.OnAddFriendClick();
                Assert.Equal(next, Offer(info, out _));
            }
            Assert.Equal(["Your request is on its way.", $"{bot.name} takes no friend requests."], told);
            Assert.Equal(FriendStatus.WaitFriendConfirmation, UserDBManager.userFriends.GetFriendStatus(left));
        });

        // Opens the widget for one player by id and returns whether its button can be pressed,
        // together with the button's text.
        static (bool, string) Offer(PlayerGameInfo info, out PlayerReactionWidget widget)
        {
            widget = (PlayerReactionWidget)LobbyOf.Views.CreateDialog(ViewName.PlayerReactionWidget);
            widget.InitWithData(new PlayerReactionData(default, info.id).Write());
            return (widget.addFriendButton!.Interactable, widget.addFriendButton.Owner.GetInChildren<Label>()!.Text);
        }
    }

    [Fact]
    public void Who_leaves_is_missed_and_the_bot_in_his_place_says_nothing_in_his_name()
    {
        using var game = new MatchGame(server, 2, MatchGame.Dummies);
        game.Begin("farewell");
        var (left, name) = game.Players.Second.Do(_ => (MatchGame.Mode.GetOwnerPlayer()!.playfabId, MatchGame.Mode.GetOwnerPlayer()!.name));
        game.Players.Second.Do(_ => Network.Client.Disconnect());
        game.Players.Until(_ => Network.Client.State == ClientState.Disconnected || MatchGame.Mode.GetPlayerGameInfoByPlayfabId(left) is { IsBot: true });
        var speakers = new HashSet<int>();
        game.Players.First.Do(_ =>
        {
            var row = Assert.Single(World.Current.Find<KillReportMonitor>()!.Owner.GetAllInChildren<KillReportInfoField>());
            Assert.Matches($"{name}.* left", row._reactionMessage!.Text);
            // Registered before the match ends, so that no reaction is missed.
            NamedEvents.Register(NamedEvents.Global, BaseGameMode.ReactionReport, (int from, int _, int _, string _) => speakers.Add(from));
            // Put the bot that has the player's place first, so that it would be the first to speak.
            MatchGame.Mode.playerGameInfos.Sort(static (one, other) => one.id.CompareTo(other.id));
            MatchGame.Mode.GameEnd();
        });
        game.Players.Until(_ => Network.Client.State == ClientState.Disconnected || World.Current.Find<GameInfoScreen>() is not null);
        game.Players.First.Do(_ => World.Current.Find<GameInfoScreen>()!.OnContinueButtonClick());
        game.Players.Until(_ => Network.Client.State == ClientState.Disconnected || speakers.Count >= 4, speed: 4);
        game.Players.First.Do(_ => Assert.DoesNotContain(MatchGame.Mode.GetPlayerGameInfoByPlayfabId(left)!.id, speakers));
    }

    /// <summary>
    /// The third player gets the second's record from the second player first, and from the master only afterwards, before the master knows of the
    /// second's character.
    /// </summary>
    private static void TellAheadOfTheMaster(MatchGame game)
    {
        // Makes the third client forget player 2, so that the next record it gets of him is the
        // one he sends himself.
        game.Players.All[2].Do(_ => MatchGame.Mode.playerGameInfos.RemoveAll(static info => info.id == 2));
        game.Players.Second.Do(_ => Tell(static own => own.AddAssistKillCount()));
        // Ends when each client either does not know player 2 or has his new assist, so the master
        // has surely received his message.
        game.Players.Until(_ => MatchGame.Mode.GetPlayerGameInfoById(2) is null or { assistKillCount: 1 });
        game.Players.First.Do(_ =>
        {
            var late = MatchGame.Mode.GetPlayerGameInfoById(2)!;
            // A view id of 0 makes the record look as if the master had not yet heard of the
            // character. It goes to the third client alone, which must keep the id it already
            // knows and so remain full.
            late.photonViewId = 0;
            MatchGame.Mode.SyncGameInfo(late, Network.Client.CurrentRoom!.FindPlayer(3));
        });
        game.Players.Until(_ => MatchGame.Mode.GetPlayerGameInfoById(2) is not null);
        Assert.True(game.Players.All[2].Do(_ => MatchGame.IsFull));
        // Nor does an old copy of the master's count that comes later.
        game.Players.First.Do(_ =>
        {
            var late = MatchGame.Mode.GetPlayerGameInfoById(2)!;
            late.photonViewId = 0;
            // The headshot serves as a mark: once the third client shows it, this late copy has
            // arrived, and the check after it is not made too early.
            late.AddHeadshotKill();
            MatchGame.Mode.SyncGameInfo(late, Network.Client.CurrentRoom!.FindPlayer(3));
        });
        game.Players.Until(_ => Network.Client.LocalPlayer.ActorNumber != 3 || MatchGame.Mode.GetPlayerGameInfoById(2)!.headshotCount > 0);
        Assert.True(game.Players.All[2].Do(_ => MatchGame.IsFull));
        // Player 2 sends his record once more without a change, so that the master, whose copy was
        // set to 0 above, learns the view id again and all three are full.
        game.Players.Second.Do(_ => Tell(static _ => { }));
        game.Players.Until(_ => MatchGame.IsFull);

        static void Tell(Action<PlayerGameInfo> change)
        {
            var own = MatchGame.Mode.GetOwnerPlayer()!;
            change(own);
            MatchGame.Mode.SyncGameInfo(own);
        }
    }

    /// <summary>Everything that only the master, or the player concerned, may say.</summary>
    private static void Lie(int bot)
    {
        var view = MatchGame.Mode.View!;
        view.Call("GameEndRPC", CallTarget.Others);
        view.Call("RemoveGameInfoRPC", CallTarget.Others, 1);
        view.Call("SendTeamRPC", CallTarget.Others, 0);
        // Each forged record is built from a serialized copy, so the liar's own records stay as
        // they are. It moves the player to the other team, 1 - 0 = 1 or 1 - 1 = 0, and adds a
        // kill.
        foreach (var id in (int[])[1, 2, bot])
        {
            var lie = new PlayerGameInfo();
            lie.Deserialize(MatchGame.Mode.GetPlayerGameInfoById(id)!.Serialize());
            lie.team = 1 - lie.team;
            lie.AddKill(1);
            view.Call("SyncGameInfoRPC", CallTarget.Others, lie.Serialize());
        }
        var boast = MatchGame.Mode.GetOwnerPlayer()!.Serialize();
        // The entries are raised one after another in the same array and not reset, so the first
        // call carries one false count and the last carries three.
        foreach (var count in (int[])[5, 6, 7])
        {
            boast[count] = int.MaxValue;
            view.Call("SyncGameInfoRPC", CallTarget.Others, boast);
        }
        // Tries the same by writing to the room's properties, among them a finished state. The
        // kills that follow in the test must still count.
        Network.Client.SetRoomProperties(new Dictionary<string, object?> { ["TP"] = new[] { 50, 0 }, ["C7"] = (int)GameState.Finish });
    }
}
