using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Economy;
using Sixfold.Game.Tests.Match;
using Sixfold.Game.Tests.Players;
using Sixfold.Game.Tests.Profiles;
using Sixfold.Game.Ui;
using Sixfold.Online.Backend;
using Sixfold.Server.Tests;
using TypeGroup = Sixfold.Game.Economy.LeaguesMenuGroup.LeagueMenuGroup.TypeGroup;

namespace Sixfold.Game.Tests.Economy;

[Collection(nameof(Alone))]
public sealed class StandingsTests(PatientServer server) : IClassFixture<PatientServer>
{
    [Fact]
    public void Who_overtakes_another_sees_it_in_the_lobby_and_in_the_standings()
    {
        using var players = new OnlinePlayers(server);
        players.First.Do(game => SetPoints(game, 500));
        players.Second.Do(game =>
        {
            SetPoints(game, 450);
            game.EnterLobby(server);
            LobbyOf.Views.CreateDialog(ViewName.LobbyScreen);
            game.Until(() => Position() == "2");
            SetPoints(game, 600);
            game.Until(() =>
            {
                App.Instance.Dispatch(NotificationType.ClickMainMenuTab);
                game.Frames(20);
                return Position() == "1";
            });
            Assert.Equal("1", Tile().upProgressText!.Text);
            Assert.True(Tile().newLeagueGlow!.Owner.IsActive);

            var dialog = (LeaderboardDialog)LobbyOf.Views.CreateDialog(ViewName.LeaderboardDialog);
            game.Until(() => Rows(dialog.content).Count == 2);
            Assert.Equal(["1. Player 2 600", "2. Player 1 500"], Rows(dialog.content));
            Assert.Equal("1", dialog.localPlayerStatistic.upDeltaAmount!.Text);
            Assert.True(dialog.m_newLeagueContent!.IsActive);
            Assert.False(game.User.is_new_league);

            // A player who has been asked for friendship can't be asked again.
            var other = dialog.content.Children.Select(row => row.Get<PlayerStatisticItem>()!).Single(row => row.UserName == "Player 1");
            foreach (var (canAsk, words) in (ReadOnlySpan<(bool, string)>)[(true, "Add friend"), (false, "Request sent")])
            {
                other.OnPlayerInfoClick();
                Assert.Equal((canAsk, words), (dialog.addFriendButton!.Interactable, dialog.addFriendButton.Owner.GetInChildren<Label>()!.Text));
                dialog.OnAddFriendClick();
            }
            // What lies over the list goes first.
            other.OnPlayerInfoClick();
            dialog.OnEscape();
            Assert.False(dialog.playerInfoPanel!.Owner.IsActive);

            // Without friends there is nobody to compare with yet.
            dialog.menuGroup!.ChangeTab(2);
            game.Until(() => dialog.emptyFreindsContent!.IsActive);
            game.Frames(5);
            Assert.Empty(Rows(dialog.contentTopFreinds));
            Assert.Equal("1.", dialog.localPlayerStatisticTopFr.playerPosition!.Text);

            // Changing the tabs faster than the server answers must not list players twice.
            foreach (var group in (TypeGroup[])[TypeGroup.TopPlayers, TypeGroup.TopFreinds, TypeGroup.TopPlayers])
                dialog.ShowGroup(group);
            game.Ask<object?>(answer => game.Backend.GetStatistic(Statistics.Rating, answer));
            game.Frames(20);
            Assert.Equal(2, Rows(dialog.contentTopPlayers).Count);
            dialog.OnClose();
        });

        // A player who is too far behind for the list still learns the own place.
        for (var i = 0; i < 50; i++)
        {
            using var client = server.Connect();
            TestServer.Ask<LoginAnswer>(client, done => client.LoginWithDevice(TestServer.Device($"better {i}"), create: true, done));
            TestServer.Ask<Done>(client, done => client.UpdateStatistic(Statistics.Rating, 9000, done));
        }
        players.Second.Do(game =>
        {
            game.Until(() => game.World.Find<LeaderboardDialog>() is null);
            var dialog = (LeaderboardDialog)LobbyOf.Views.CreateDialog(ViewName.LeaderboardDialog);
            game.Frames(20);
            dialog.ShowGroup(TypeGroup.TopPlayers);
            game.Until(() => dialog.localPlayerStatisticTopPl.playerPosition!.Text is "51." or "52.");
        });

        string Position() => Tile() is { positionText: { } text } ? text.Text : "";
    }

    [Fact]
    public void Without_an_answer_the_player_may_try_again()
    {
        using var game = new PlayerGame();
        game.World.LoadScene("Lobby");
        game.Until(() => game.World.ActiveScene.Name == "Lobby");
        var dialog = (LeaderboardDialog)LobbyOf.Views.CreateDialog(ViewName.LeaderboardDialog);
        game.Frames(20);
        // Nobody has a place in a league from the start.
        Assert.True(dialog.m_myleaguesInfo!.IsActive);
        ShowAlertNotificationParams? alert = null;
        App.Instance.Subscribe(NotificationType.ShowAlert, (_, sent) => alert = sent as ShowAlertNotificationParams);
        dialog.ShowGroup(TypeGroup.TopPlayers);
        var first = alert;
        Assert.NotNull(first);
        first.CloseDelegate!(AlertCloseResult.Positive, null);
        Assert.NotSame(first, alert);
        alert!.CloseDelegate!(AlertCloseResult.Negative, null);
        game.Until(() => !dialog.Exists());
    }

    private static LocalLeaderboardInfo Tile() => World.Current.FindAll<LocalLeaderboardInfo>().Single();

    private static void SetPoints(PlayerGame game, int points)
    {
        game.Data.AddLigueScore(points - game.Data.LigueScore);
        game.Backend.SetLocalPlayerStatistic(Statistics.LeaguePoints, points);
        game.Until(() => game.Ask<LeaderboardRow?>(answer => game.Backend.GetLocalPlayerStatistic(Statistics.LeaguePoints, answer))?.Value == points);
    }

    private static List<string> Rows(Transform content) =>
        [.. content.Children.Select(row => row.Get<PlayerStatisticItem>()!).Select(row => $"{row.playerPosition!.Text} {row.UserName} {row.playerValue!.Text}")];
}
