/*
 * Checks how news about players reaches the screens of a match: reactions in a result row, the
 * kill feed, and the mark of a player who has left. The tests send global events or app
 * notifications, let some frames pass and read the texts. Say builds the reaction event that the
 * first two tests share.
 */
using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Hud;
using Sixfold.Game.Match;
using Sixfold.Game.Tests.Core;
using Sixfold.Game.Tests.Profiles;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Tests.Hud;

public sealed class ResultRowTests
{
    [Fact]
    public void The_last_word_of_a_player_takes_the_place_of_the_one_before()
    {
        using var game = new PlayerGame();
        var row = game.World.Content.Load<SceneObject>("Ui/Match/Result/Row")!.Copy(Canvas.Make("Screen").Transform).Get<PlayerResultField>()!;
        row.Init(new PlayerGameInfo { id = 7, name = "Nettle" });
        game.Frames(2);
        Say(7, "ids_reaction_message_1");
        Say(7, "ids_reaction_message_2");
        // The row belongs to player 7, so the words of player 8 must not appear in it.
        Say(8, "ids_reaction_message_3");
        game.Frames(2);
        Assert.Equal("Good game!", Assert.Single(row.Owner.GetAllInChildren<ReactionItem>()).text!.Text);

        // A face replaces the text in the same way: there is still a single item afterwards.
        Say(7, "1", ReactionType.Emoticon);
        game.Frames(2);
        var face = Assert.Single(row.Owner.GetAllInChildren<ReactionItem>());
        Assert.True(face.image!.Owner.IsActiveInHierarchy && face.addressee!.Owner.IsActiveInHierarchy, "a face shows whom it is for");

    }

    [Fact]
    public void Whoever_talks_without_end_pushes_nobodys_news_out()
    {
        using var game = new PlayerGame();
        var feed = game.World.Content.Load<SceneObject>("Ui/Match/Hud/KillFeed")!.Copy(Canvas.Make("Screen").Transform).Get<KillReportMonitor>()!;
        foreach (var name in (string[])["Nettle", "Sorrel", "Yarrow"])
            NamedEvents.Execute(NamedEvents.Global, BaseGameMode.LeaverReport, new PlayerGameInfo { name = name });
        for (var i = 0; i < 20; i++)
            Say(7, "ids_reaction_message_1");
        var rows = feed.Owner.GetAllInChildren<KillReportInfoField>();
        // Twenty messages from one player take up one row, after the three reports of leavers,
        // whose Speaker is 0. If each message had a row of its own, the feed would be flooded.
        Assert.Equal([0, 0, 0, 7], rows.Select(static row => row.Speaker));
        Assert.Contains("Nettle", rows[0]._reactionMessage!.Text);
    }

    [Fact]
    public void Whoever_comes_back_for_the_result_has_not_left()
    {
        using var game = new PlayerGame();
        game.World.LayViews();
        // The negative id is what makes the screen treat him as gone: his name gets the addition
        // and his league points show 0 instead of +8.
        var friend = new PlayerGameInfo { id = -2, name = "Nettle", playfabId = "nettle", addLeagueOnWin = 8 };
        var result = new TeamDeathMatchModeResult { TeamPoints = [1, 0], PlayersInfos = [new PlayerGameInfo { name = "Me" }, friend] };
        App.Instance.Dispatch(NotificationType.ShowView, ShowViewNotificationParams.Get(
            ViewName.GameInfoScreen, ViewCreationOptions.NoShroud, new OpenGameInfoScreenParams(GameInfoScreen.TypeOpen.FinalResult, result)));
        var screen = game.World.Find<GameInfoScreen>()!;
        var card = screen.VictoryPage!.players[0];
        // The row is searched for among inactive objects too, since its page need not be open yet.
        // It is matched by the same info object that Number changes later.
        var row = screen.Owner.GetAllInChildren<PlayerResultField>(evenInactive: true).Single(row => row.GameInfo == friend);
        game.Frames(2);
        Assert.Equal(("Nettle (left)", "0"), (card.nickname!.Text, card.leagueResult!.Text));
        Number(7);
        Assert.Equal(("Nettle", "+8"), (card.nickname.Text, card.leagueResult.Text));
        screen.OnContinueButtonClick();
        game.Frames(2);
        // He has read enough, and goes to the lobby.
        Number(-3);
        game.Frames(2);
        // His id is negative again, but the player had already moved on from the first page, so
        // neither card nor row may call him a leaver now.
        Assert.Equal(("Nettle", "Nettle"), (card.nickname.Text, row.Name!.Text));

        // Changes the very object that the result holds and then announces it; without the
        // notification the screen would not be told of the new id.
        void Number(int id)
        {
            friend.id = id;
            App.Instance.Dispatch(NotificationType.OnPlayerGameInfoUpdate, new PlayerGameInfoUpdateNotificationParams(friend));
        }
    }

    private static void Say(int from, string what, ReactionType type = ReactionType.Message) =>
        NamedEvents.Execute(NamedEvents.Global, BaseGameMode.ReactionReport, from, 1, (int)type, what);
}
