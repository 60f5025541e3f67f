using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Economy;
using Sixfold.Game.Lobby;
using Sixfold.Game.Social;
using Sixfold.Game.Tests.Match;
using Sixfold.Game.Tests.Players;
using Sixfold.Game.Tests.Profiles;
using Sixfold.Game.Ui;
using static Sixfold.Game.Tests.Match.LobbyOf;

namespace Sixfold.Game.Tests.Lobby;

[Collection(nameof(Alone))]
public sealed class NextSearchTests(PatientServer server) : IClassFixture<PatientServer>
{
    [Fact]
    public void Only_the_match_that_he_asked_for_takes_a_player_away_from_an_open_screen()
    {
        using var players = new OnlinePlayers(server, count: 1);
        players.First.Do(game =>
        {
            game.EnterLobby(server);
            PlayQuickMatch(game);

            // One that began by itself leads into a match, too.
            game.Until(() => Launcher.IsActiveSearching && Network.Client.CurrentRoom is not null);
            Rooms.SetWaitingComplete();
            game.Until(() => Views.GetOpenedDialogByName(ViewName.GameScreen) is not null);
            LeaveMatch(game);

            game.Until(() => Launcher.IsActiveSearching);
            Open(ViewName.StatsScreen);
            game.Until(() => !Launcher.IsActiveSearching);
            Pass(game);
            Assert.False(Launcher.IsActiveSearching);
            Views.CloseDialogByName(ViewName.StatsScreen);
            game.Until(() => Launcher.IsActiveSearching);

            var friends = game.World.Find<PlayerProfile>()!;
            friends.Open();
            game.Until(() => !Launcher.IsActiveSearching);
            Pass(game);
            Assert.False(Launcher.IsActiveSearching);
            // Whoever goes through the lobby by keys is there, too.
            var hands = game.World.Module<InputModule>().Played.Down(Key.Tab);
            friends.Close();
            Pass(game);
            Assert.False(Launcher.IsActiveSearching);
            hands.Up(Key.Tab);
            game.Until(() => Launcher.IsActiveSearching);

            LeavePanel.Show();
            game.Until(() => !Launcher.IsActiveSearching);
            Pass(game);
            Assert.False(Launcher.IsActiveSearching);
            game.World.Find<LeavePanel>()!.OnEscape();
            game.Until(() => Launcher.IsActiveSearching);

            var isCalled = true;
            App.Instance.Dispatch(NotificationType.ShowNotification, new ShowNotificationParams { NotificationType = NotificationDialogType.Ok, IsOpen = () => isCalled });
            game.Until(() => !Launcher.IsActiveSearching);
            isCalled = false;
            game.Until(() => Launcher.IsActiveSearching);

            // A friend shows the way only once his match runs, or never.
            game.Until(() => App.Instance.Get<ChatService>()!.IsConnected);
            game.Friends.JoinFriendGame("rook");
            Pass(game);
            Assert.False(Launcher.IsActiveSearching);
            game.Until(() => Views.GetOpenedDialogByName(ViewName.AlertDialog) is { IsAnimating: false });
            ((AlertDialog)Views.GetOpenedDialogByName(ViewName.AlertDialog)!).OnPositiveClick();
            game.Until(() => Launcher.IsActiveSearching);

            Lobby!.match_search_panel!.CancelSearching();
            Pass(game);
            Assert.False(Launcher.IsActiveSearching);
            Lobby.OnPlayButtonClick();
            Open(ViewName.StatsScreen);
            Pass(game, seconds: 4);
            Assert.True(Launcher.IsActiveSearching);
        });
    }

    /// <summary>Who chooses a map ends the search without knowing what shows it.</summary>
    [Fact]
    public void The_notice_of_a_search_is_there_as_long_as_the_search()
    {
        using var players = new OnlinePlayers(server, count: 1);
        players.First.Do(game =>
        {
            game.EnterLobby(server);
            game.Until(() => Lobby is not null);
            Lobby!.OnPlayButtonClick();
            game.Frames(20);
            Assert.True(IsNoticed());
            Launcher.CancelSearching();
            game.Frames(5);
            Assert.False(IsNoticed());
        });

        static bool IsNoticed() => Views.IsAnyOpen(static view => view.ViewName == ViewName.SearchingMatchWidget);
    }

    [Fact]
    public void Tab_finds_the_way_out_of_a_search_and_back_into_one()
    {
        using var players = new OnlinePlayers(server, count: 1);
        players.First.Do(game =>
        {
            game.EnterLobby(server);
            game.Until(() => Lobby is not null);
            game.Frames(60);
            for (var i = 0; i < 40 && Focused() != "Play"; i++)
                Press(Key.Tab);
            foreach (var next in (string[])["CancelSearch", "Play"])
            {
                Press(Key.Enter);
                game.Until(() => game.World.Find(next)?.Get<Button>() is { IsInteractable: true });
                game.Frames(30);
                Press(Key.Tab);
                Assert.Equal(next, Focused());
            }

            string? Focused() => game.World.Module<PointerModule>().Focused?.Name;

            void Press(Key key)
            {
                game.World.Module<InputModule>().Played.Strike(key);
                game.Frames(4);
            }
        });
    }

    [Fact]
    public void A_party_of_one_is_over_once_its_owner_is_back_in_the_lobby()
    {
        using var players = new OnlinePlayers(server, count: 1);
        players.First.Do(game =>
        {
            game.EnterLobby(server);
            foreach (var leave in (Action[])[LookAround, () => game.World.Find<TeamLobbyScreen>()!.OnEscape()])
            {
                game.Until(() => Lobby is not null);
                Lobby!.OnTeamLobbyClick();
                game.Until(() => game.World.Find<TeamLobbyScreen>() is not null);
                leave();
                game.Until(() => Lobby is not null && game.World.Find<TeamLobbyScreen>() is null && game.Parties.Current is null);
            }

            void LookAround()
            {
                foreach (var (tab, view) in (ReadOnlySpan<(MainMenuTab, ViewName)>)[(MainMenuTab.Arsenal, ViewName.ArsenalScreen), (MainMenuTab.Lobby, ViewName.LobbyScreen)])
                {
                    App.Instance.Dispatch(NotificationType.ClickMainMenuTab, new NotificationParams(tab));
                    game.Until(() => Views.GetOpenedDialogByName(view) is not null);
                }
            }
        });
    }

    [Fact]
    public void The_map_that_a_leader_chose_is_still_chosen_when_he_comes_back()
    {
        using var players = new OnlinePlayers(server, count: 1);
        players.First.Do(game =>
        {
            game.EnterLobby(server);
            Visit();
            game.Parties.Current!.AddMember("wren", "Wren", 0, 0);
            game.Parties.Current.MapType = (int)SceneIds.TeamdeathMatchLevels.Farm;
            App.Instance.Dispatch(NotificationType.ClickMainMenuTab, new NotificationParams(MainMenuTab.Lobby));
            game.Until(() => Lobby is not null);
            Visit();
            Assert.Equal((int)SceneIds.TeamdeathMatchLevels.Farm, game.Parties.Current.MapType);

            void Visit()
            {
                game.Until(() => Lobby is not null);
                Lobby!.OnTeamLobbyClick();
                game.Until(() => game.World.Find<TeamLobbyScreen>() is { mapTypeDropdown.Options.Count: > 0 });
            }
        });
    }

    [Fact]
    public void Whoever_has_fought_the_dead_is_not_sent_into_another_match()
    {
        using var players = new OnlinePlayers(server, count: 1);
        players.First.Do(game =>
        {
            game.EnterLobby(server);
            game.User.playerRank = 9;
            PlayQuickMatch(game);
            game.Until(() => Launcher.IsActiveSearching);

            Open(ViewName.MissionsDialog);
            game.Until(() => !Launcher.IsActiveSearching && game.World.Find<MissionsScreenItem>() is not null);
            game.World.Find<MissionsScreenItem>()!.OnStartButtonClick();
            game.Until(() => Views.GetOpenedDialogByName(ViewName.ZombieGameScreen) is not null);
            LeaveMatch(game);
            Pass(game);
            Assert.False(Launcher.IsActiveSearching);
        });
    }

    [Fact]
    public void Whoever_has_played_with_a_party_is_not_sent_into_another_match()
    {
        using var players = new OnlinePlayers(server, count: 1);
        players.First.Do(game =>
        {
            game.EnterLobby(server);
            PlayQuickMatch(game);
            Lobby!.OnTeamLobbyClick();
            game.Until(() => game.World.Find<TeamLobbyScreen>() is { mapTypeDropdown.Options.Count: > 0 });
            game.World.Find<TeamLobbyScreen>()!.OnStartButtonClick();
            game.Until(() => Network.Client.CurrentRoom is not null);
            Rooms.SetWaitingComplete();
            game.Until(() => Views.GetOpenedDialogByName(ViewName.GameScreen) is not null);
            LeaveMatch(game);
            game.Parties.Leave(game.Parties.Current, false);
            Pass(game);
            Assert.False(Launcher.IsActiveSearching);
        });
    }

    [Fact]
    public void Whoever_comes_back_to_his_partys_match_keeps_its_chat_and_is_sent_into_no_other()
    {
        using var players = new OnlinePlayers(server, count: 1);
        players.First.Do(game =>
        {
            game.EnterLobby(server);
            game.Until(() => Lobby is not null);
            Lobby!.OnTeamLobbyClick();
            game.Until(() => game.World.Find<TeamLobbyScreen>() is not null);
            game.Parties.Current!.AddMember("wren", "Wren", 0, 0);
            App.Instance.Dispatch(NotificationType.ClickMainMenuTab, new NotificationParams(MainMenuTab.Lobby));
            game.Until(() => Lobby is not null);
            ChatHistory.Remember("wren", "Wren", "Come back!");

            Lobby!.StartSearch();
            game.Until(() => Network.Client.CurrentRoom is not null);
            Rooms.SetWaitingComplete();
            game.Until(() => Views.GetOpenedDialogByName(ViewName.GameScreen) is not null);
            Assert.Contains(ChatHistory.Lines, static line => line.Message == "Come back!");
            game.Parties.Leave(game.Parties.Current, false);
            LeaveMatch(game);
            Pass(game);
            Assert.False(Launcher.IsActiveSearching);
        });
    }

    private static LobbyScreen? Lobby => (LobbyScreen?)Views.GetOpenedDialogByName(ViewName.LobbyScreen);

    private static void PlayQuickMatch(PlayerGame game)
    {
        game.Until(() => Lobby is not null);
        Lobby!.OnPlayButtonClick();
        game.Until(() => Network.Client.CurrentRoom is not null);
        Rooms.SetWaitingComplete();
        game.Until(() => Views.GetOpenedDialogByName(ViewName.GameScreen) is not null);
        LeaveMatch(game);
    }

    private static void LeaveMatch(PlayerGame game)
    {
        Rooms.LeaveRoom();
        game.Until(() => game.World.ActiveScene.Name == "Lobby" && Lobby is not null);
    }

    private static void Open(ViewName view) => App.Instance.Dispatch(NotificationType.ShowView, ShowViewNotificationParams.Get(view));

    /// <param name="seconds">As they are, longer than the pause before the next search.</param>
    private static void Pass(PlayerGame game, int seconds = 11)
    {
        for (var i = 0; i < seconds * 20; i++)
            game.World.Step(0.05f);
    }
}
