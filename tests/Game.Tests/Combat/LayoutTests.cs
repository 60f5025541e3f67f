/*
 * Checks that a player can rearrange the on-screen controls and that the stored layout survives
 * into the next dialog and the next match. Open shows the setup dialog in a running HandsOn game,
 * and Find picks a control by name from the dialog or from a fresh copy of the match controls. The
 * state they share is the user's virtual_control_settings, so a layout must be saved or planted
 * there before a new copy is made.
 */
using System.Numerics;
using Sixfold.Engine;
using Sixfold.Game.Combat;
using Sixfold.Game.Core;
using Sixfold.Game.Players;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Tests.Combat;

public sealed class LayoutTests
{
    [Fact]
    public void Controls_are_moved_sized_faded_saved_and_reset()
    {
        using var game = new HandsOn();
        var dialog = Open(game);
        var jump = Find(dialog.Owner, "Jump");
        var start = jump.GetCompleteParams();
        var at = jump.Transform.Position;
        // The drag also picks the control that the sliders act on, so it has to come before they
        // are set.
        game.Played.Drag(new Vector2(at.X, at.Y), new Vector2(at.X - 300, at.Y + 100));
        game.Play(0.1f);
        dialog.scale_slider!.Value = 1;
        dialog.alpha_slider!.Value = 0;
        var moved = jump.GetCompleteParams();
        Assert.Equal((start.position.x - 300, start.position.y + 100), (moved.position.x, moved.position.y));
        Assert.Equal((jump.Settings.max_scale, jump.Settings.min_alpha), (moved.scale.x, moved.alpha));
        // Panels at the edge of the screen could not be reached.
        Assert.InRange(dialog.scale_slider_control!.Position.X, 210, 1920 - 210);

        // Null and empty both count as nothing stored: moving a control alone must not write to
        // the user.
        Assert.Equal("", game.User.virtual_control_settings ?? "");
        dialog.SaveSettings();
        dialog.CloseDialog();
        Assert.Equal(moved, Find(Open(game).Owner, "Jump").GetCompleteParams());
        // The next match has it too.
        var controls = game.World.Content.Load<SceneObject>("Ui/Match/VirtualControls")!.Copy(Canvas.Make("Next").Transform);
        Assert.Equal(moved, Find(controls, "Jump").GetCompleteParams());

        // The variable still holds the closed dialog; the one to reset is the one reopened above.
        dialog = (VirtualControlsSetupDialog)App.Instance.Get<IDialogsService>()!.GetOpenedDialogByName(ViewName.VirtualControlsDialog)!;
        dialog.SetDefaultSettings();
        Assert.Equal(start, Find(dialog.Owner, "Jump").GetCompleteParams());
    }

    [Fact]
    public void What_a_stored_layout_puts_beyond_the_edge_can_still_be_reached()
    {
        using var game = new HandsOn();
        App.Instance.Get<IPlayerDataService>()!.ChangeInputSettings([new("UseGranade", new Vector3(0, -900, 0), Vector3.One, 1)]);
        var controls = game.World.Content.Load<SceneObject>("Ui/Match/VirtualControls")!.Copy(Canvas.Make("Next").Transform);
        // Positions are only meaningful once the canvas has been laid out, so this precedes the
        // reading.
        Canvas.LayOutNow();
        var at = Find(controls, "UseGranade").Transform.Position;
        Assert.InRange(at.X, 1920 - 60, 1920 - 20);
        Assert.InRange(at.Y, 20, 60);
    }

    /// <summary>
    /// The cases are an entry with nothing but a name, JSON that breaks off, and valid JSON that is
    /// no list.
    /// </summary>
    [Theory]
    [Provokes("The layout of the controls can't be read")]
    [InlineData("[{\"name\":\"Jump\"}]")]
    [InlineData("{\"name\":")]
    [InlineData("7")]
    public void A_damaged_layout_leaves_the_controls_where_a_new_player_finds_them(string stored)
    {
        using var game = new HandsOn();
        // Read before the damaged text is planted, so it holds the untouched place.
        var expected = Find(game.Controls.Owner, "Jump").GetCompleteParams();
        game.User.virtual_control_settings = stored;
        var controls = game.World.Content.Load<SceneObject>("Ui/Match/VirtualControls")!.Copy(Canvas.Make("Next").Transform);
        Assert.Equal(expected, Find(controls, "Jump").GetCompleteParams());
        Assert.Equal(expected.position, Find(Open(game).Owner, "Jump").GetCompleteParams().position);
    }

    private static VirtualControlsSetupDialog Open(HandsOn game)
    {
        App.Instance.Dispatch(NotificationType.ShowView, ShowViewNotificationParams.Get(ViewName.VirtualControlsDialog, ViewCreationOptions.NoShroud));
        // The dialog needs time to open; without the step the lookup below could find nothing.
        game.Step(0.5f);
        return (VirtualControlsSetupDialog)App.Instance.Get<IDialogsService>()!.GetOpenedDialogByName(ViewName.VirtualControlsDialog)!;
    }

    /// <summary>
    /// Single makes a missing or doubled name fail the test instead of picking some control.
    /// </summary>
    private static VirtualControlElementBase Find(SceneObject root, string name) =>
        root.GetAllInChildren<VirtualControlElementBase>(evenInactive: true).Single(element => element.Owner.Name == name);
}
