using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Economy;
using Sixfold.Game.Tests.Ui;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Tests.Economy;

public sealed class MissionTests
{
    [Theory]
    [InlineData(1, 0, false, "0/10", 0, null)]
    [InlineData(2, 3, true, "3/10", 3, "240")]
    [InlineData(5, 4, true, "4/10", 4, "5")]
    [InlineData(5, 10, true, "10/10", 10, null)]
    public void A_map_shows_what_is_done_and_paid_next_and_opens_with_its_rank(int rank, int played, bool isOpen, string done, int stars, string? reward)
    {
        using var game = new ViewWorld(("Scenes/Lobby.xml", "<Scene/>"));
        game.World.LoadScene("Lobby");
        DBManager.Init(null, false).MoveNext();
        UserDBManager.user.Current.playerRank = rank;
        game.World.Content.Load<GrindSettings>("Settings/GrindSettings")!.AddPlayedCount(8, played);
        var dialog = (BaseViewController)game.Dialogs.CreateDialog(ViewName.MissionsDialog);
        game.Frames(5);
        var poster = dialog.Owner.GetInChildren<MissionsScreenItem>()!;
        Assert.Equal((isOpen, !isOpen), (poster.startButton!.Owner.IsActive, poster.blockedPanel!.IsActive));
        Assert.Equal((done, stars, reward), (poster.starsField!.Text, poster.stars.Count(star => star.IsActive), poster.rewardPanel!.IsActive ? poster.rewardField!.Text : null));

        // The only map there is needs no choice.
        game.Frames(20);
        game.World.Module<InputModule>().Played.Strike(Key.Enter);
        game.Frames(20);
        Assert.Equal(isOpen, game.Dialogs.GetOpenedDialogByName(ViewName.MissionsDialog) is null);
    }
}
