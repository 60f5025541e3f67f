using Sixfold.Game.Combat;
using Sixfold.Game.Core;
using Sixfold.Game.Lobby;
using Sixfold.Game.Match;
using Sixfold.Game.Tests.Parties;
using Sixfold.Game.Tests.Players;
using Sixfold.Game.Tests.Profiles;
using Sixfold.Game.Ui;
using static Sixfold.Game.Tests.Match.LobbyOf;

namespace Sixfold.Game.Tests.Match;

/// <summary>A friend's match begins to load, and the player clicks the notice that tells so. The answer comes when the match runs.</summary>
[Collection(nameof(Alone))]
public sealed class WayToFriendTests(PatientServer server) : IClassFixture<PatientServer>
{
    [Theory]
    [InlineData("quick search")]
    [InlineData("map")]
    [InlineData("way to the range")]
    public void Whoever_follows_a_friend_arrives(string place)
    {
        using var friends = Meet();
        friends.Players.Second.Do(game =>
        {
            if (place == "quick search")
                FindQuickMatch(game);
            else if (place == "map")
                FindMap(game);
        });
        friends.Accept(1);
        if (place == "way to the range")
        {
            var room = friends.Players.First.Do(static _ => Network.Client.CurrentRoom!);
            friends.Players.Second.Do(game =>
            {
                RangeVisit.Begin();
                game.Frames(1);
                game.Friends.OnFriendGameInfo(friends.Ids[0], "Player 1", (int)GameModes.Deathmatch, room.Level!.Value, 1, 6, 600, room.Name, "");
            });
        }
        friends.Players.Frozen.Clear();
        friends.Players.Until(static _ => GameModeManager.CurrentGameMode is { playerSpawnState: PlayerSpawnStates.Spawned }, patience: 60);
        Assert.All(friends.Players.All, static player => Assert.Equal(2, player.Do(static _ => Network.Client.CurrentRoom!.PlayerCount)));
    }

    [Fact]
    public void Whoever_gets_no_answer_reads_so_in_a_whole_lobby()
    {
        using var friends = Meet();
        friends.Players.Second.Do(FindMap);
        friends.Accept(1);
        friends.Players.Until(static _ => IsSeen(ViewName.AlertDialog), speed: 20, patience: 60);
        friends.Players.Second.Do(static _ =>
        {
            Assert.All([ViewName.MainMenuWidget, ViewName.TopMainMenuWidget, ViewName.LobbyScreen], static view => Assert.True(IsSeen(view)));
            Assert.False(IsSeen(ViewName.SearchMatchDialog));
        });
    }

    /// <summary>The first loads his match, and answers nobody while he is frozen.</summary>
    private LobbyFriends Meet()
    {
        var friends = new LobbyFriends(server, 2, MatchGame.Seconds(600));
        friends.Players.First.Do(static game =>
        {
            Rooms.FirstCreate = true;
            Rooms.ConnectAndJoinRandomRoom((int)GameModes.Deathmatch, null);
            game.Until(static () => Network.Client.CurrentRoom is not null);
            Rooms.SetWaitingComplete();
        });
        friends.UntilRead(1, "is in a match");
        friends.Players.Frozen.Add(friends.Players.First);
        return friends;
    }

    private static void FindQuickMatch(PlayerGame game)
    {
        Rooms.FirstCreate = true;
        game.World.Find<LobbyScreen>()!.OnPlayButtonClick();
        game.Until(static () => Network.Client.CurrentRoom is not null);
        Rooms.SetWaitingComplete();
        game.Until(static () => IsSeen(ViewName.SearchMatchDialog));
    }

    private static void FindMap(PlayerGame game)
    {
        new SearchMatchData(GameModes.Deathmatch, (int)SceneIds.TeamdeathMatchLevels.Bank) { OpensRoom = true }.Show();
        game.Until(static () => Network.Client.CurrentRoom is not null);
    }

    private static bool IsSeen(ViewName view) => Views.GetOpenedDialogByName(view) is BaseViewController { IsDestroyed: false, Owner.IsActiveInHierarchy: true };
}
