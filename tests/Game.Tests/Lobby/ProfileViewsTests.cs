using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Lobby;
using Sixfold.Game.Parties;
using Sixfold.Game.Tests.Core;
using Sixfold.Game.Tests.Profiles;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Tests.Lobby;

/// <summary>The player's name, picture and figures, without a server.</summary>
public sealed class ProfileViewsTests : IDisposable
{
    private readonly PlayerGame game = new();
    private readonly DialogsService dialogs;

    public ProfileViewsTests()
    {
        game.World.LayViews();
        dialogs = App.Instance.Get<DialogsService>()!;
    }

    [Fact]
    public void A_name_is_taken_when_it_has_the_right_length()
    {
        game.Data.PlayerName = "Before";
        var stats = Open(ViewName.StatsScreen);
        var dialog = Open(ViewName.ChangeNameDialog);
        var field = dialog.FindDeep("Field")!.Get<TextInput>()!;
        Assert.Equal("Before", field.Text);
        foreach (var (typed, complaint) in (ReadOnlySpan<(string, string)>)[("   ", "Enter a name first"), (" a ", "Use 2 to 16 characters")])
        {
            field.Text = typed;
            dialog.Get<ChangeNameDialog>()!.OnApplyNameClick();
            Assert.Equal(complaint, dialog.FindDeep("Info")!.Get<Label>()!.Text);
        }
        field.Text = "  Rook 7 ";
        dialog.Get<ChangeNameDialog>()!.OnApplyNameClick();
        Assert.Equal("Rook 7", game.User.playerName);
        Assert.True(game.User.playerNameChanged);
        Assert.Equal("Rook 7", stats.FindDeep("PlayerName")!.Get<Label>()!.Text);
        game.Frames(20);
        Assert.False(dialog.Exists());
    }

    /// <summary>
    /// Without a voice connection no other member can be silenced, and the dialog would turn the player's own microphone on.
    /// </summary>
    [Theory]
    [InlineData("me", true)]
    [InlineData("somebody else", false)]
    public void Only_the_own_row_of_a_party_asks_for_the_microphone(string member, bool asks)
    {
        game.User.playFabId = "me";
        var row = game.World.Content.Load<TeamLobbyPlayerItem>("Ui/Party/Member")!.Copy();
        row.UpdateItem(new TeamLobby.TeamLobbyMember { UserId = member, Status = 1 }, isOwner: false, null);
        row.OnMuteClick();
        Assert.Equal(asks, dialogs.GetOpenedDialogByName(ViewName.MicrophonePermissionDialog) is not null);
    }

    [Theory]
    [InlineData(ViewName.ChangeNameDialog, "a")]
    [InlineData(ViewName.SearchFriendDialog, "Rook")]
    [InlineData(ViewName.SearchFriendDialog, "Nobody")]
    public void A_name_that_leads_nowhere_is_replaced_by_the_next_letters(ViewName name, string typed)
    {
        game.Data.PlayerName = "Rook";
        var dialog = Open(name);
        var field = dialog.FindDeep("Field")!.Get<TextInput>()!;
        field.Text = typed;
        game.World.Module<InputModule>().Played.Strike(Key.Enter);
        game.Until(() => dialog.FindDeep("Info")!.Get<Label>()!.Text.Length > 0);
        game.Frames(2);
        Assert.Equal((true, typed), (field.IsFocused, field.SelectedText));
        game.World.Module<InputModule>().Played.Type("Z");
        game.Frames(3);
        Assert.Equal(("Z", ""), (field.Text, dialog.FindDeep("Info")!.Get<Label>()!.Text));

        // After leaving the field by Escape, the next Escape closes the dialog.
        game.World.Module<InputModule>().Played.Strike(Key.Escape);
        game.Frames(20);
        Assert.False(field.IsFocused);
    }

    /// <summary>Whoever leaves the empty field by Escape is on the way out.</summary>
    [Theory]
    [InlineData(Key.Escape, "")]
    [InlineData(Key.Enter, "Enter a name first")]
    public void Only_who_searches_is_asked_for_a_name(Key struck, string complaint)
    {
        var dialog = Open(ViewName.SearchFriendDialog);
        game.Frames(2);
        game.World.Module<InputModule>().Played.Strike(struck);
        game.Frames(2);
        Assert.Equal(complaint, dialog.FindDeep("Info")!.Get<Label>()!.Text);
    }

    [Fact]
    public void A_chosen_picture_shows_wherever_the_player_does()
    {
        var stats = Open(ViewName.StatsScreen);
        game.World.Step(0.02f);
        stats.FindDeep("Avatar")!.Get<PlayerAvatar>()!.OpenAvatarsDialog();
        game.Frames(30);
        var dialog = dialogs.GetOpenedDialogByName(ViewName.AvatarsDialog) as AvatarsDialog;
        var cells = dialog!.Owner.GetAllInChildren<AvatarItem>();
        cells[3].OnSelectAvatar();
        Assert.Single(cells, cell => cell.selectImage!.IsActive);
        Assert.Equal(0, game.User.playerAvatarID);
        dialog.OnApplyAvatar();
        Assert.Equal(3, game.User.playerAvatarID);
        Assert.Equal(AvatarsData.Instance.GetAvatarById(3).icon, stats.FindDeep("Picture")!.Get<Image>()!.Sprite);
    }

    [Theory]
    [InlineData(0, 0, 0, "0.0", "0%", "0m 59s")]
    [InlineData(12, 0, 3, "12.0", "25%", "0m 59s")]
    [InlineData(7, 2, 7, "3.5", "100%", "1d 1h")]
    public void Figures_are_told_as_shares_and_times(int kills, int deaths, int headshots, string ratio, string share, string time)
    {
        (game.Data.KillsCount, game.Data.DeathsCount, game.Data.HeadshotsCount, game.Data.PlayTime) = (kills, deaths, headshots, deaths > 0 ? 90_000 : 59);
        var stats = Open(ViewName.StatsScreen);
        Assert.Equal([ratio, share, time], ((string[])["KillsMain", "HeadshotsStats", "PlayTimeStats"]).Select(name => stats.FindDeep(name)!.FindDeep("Value")!.Get<Label>()!.Text));
    }

    [Theory]
    [InlineData(-1, false)]
    [InlineData(2, false)]
    [InlineData(3, true)]
    public void Many_stars_end_the_question_and_any_opinion_is_thanked(int star, bool isSettled)
    {
        game.User.isShowRateDialog = true;
        var dialog = Open(ViewName.RateGameDialog).Get<RateGameDialog>()!;
        Assert.False(game.User.isShowRateDialog);
        if (star >= 0)
            dialog.OnStarClick(star);
        Assert.Equal(star + 1, dialog.stars.Count(static one => one.IsActive));
        dialog.OnRateUsClick();
        game.Frames(3);
        Assert.Equal(isSettled, game.User.isRateGame);
        Assert.Empty(UserDBManager.user.GetUnsaved(game.User));
        Assert.False(dialog.Exists());
        Assert.NotNull(dialogs.GetOpenedDialogByName(ViewName.AlertDialog));
    }

    public void Dispose() => game.Dispose();

    private SceneObject Open(ViewName name)
    {
        var view = ((BaseViewController)dialogs.CreateDialog(name)).Owner;
        game.Frames(3);
        return view;
    }
}
