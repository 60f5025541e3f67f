/*
 * Lets the player select a control on the screen and change its scale and opacity with two
 * sliders, whose panels follow it. After start-up the default layout is applied first and the
 * player's stored one over it. ShowControlSettings selects an element, and from then on slider
 * changes go to that element until HideSliders clears the selection. Edits live only in the
 * elements themselves; SaveSettings collects them from there and hands them to the player data
 * service, while closing stores nothing.
 */
using System.Collections;
using System.Globalization;
using System.Numerics;
using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Players;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Combat;

/// <summary>Moves, sizes and fades the controls on the screen. Nothing is kept until the player saves.</summary>
public sealed class VirtualControlsSetupDialog : BaseViewController
{
    public Label? scale_slider_txt;
    public Label? alpha_slider_txt;

    /// <summary>Holds the elements.</summary>
    public SceneObject? controls_container;

    /// <summary>Panels that follow the element they change.</summary>
    public RectTransform? alpha_slider_control;

    /// <inheritdoc cref="alpha_slider_control"/>
    public RectTransform? scale_slider_control;

    public Slider? alpha_slider;
    public Slider? scale_slider;

    [Inject] private readonly ILocaleService locale_service = null!;
    [Inject] private readonly IPlayerDataService player_data_service = null!;

    /// <summary>
    /// Null while nothing is selected; the slider handlers then do nothing.
    /// </summary>
    private VirtualControlElement? current_control;

    /// <summary>Puts the elements where a stored layout says. One that can't be read changes nothing.</summary>
    public void SetControlsFromJson(string json)
    {
        if (controls_container is null)
            return;
        IReadOnlyList<VirtualControlCompleteParams> layout;
        try
        {
            // Reading comes before any change, so a failure leaves both the elements and the
            // selection as they were. Only errors that IsUnreadable recognises are swallowed;
            // others reach the caller.
            layout = ControlsLayout.Read(json);
        }
        catch (Exception error) when (ControlsLayout.IsUnreadable(error))
        {
            Log.Error($"The layout of the controls can't be read: {error.Message}");
            return;
        }
        if (layout.Count == 0)
            return;
        // The selection must go first: the sliders and their texts would otherwise still show the
        // values from before the new layout.
        HideSliders();
        VirtualControlElementBase.Apply(controls_container, layout);
    }

    public void SetDefaultSettings()
    {
        UISoundType.DefaultButtonClick.Play();
        SetControlsFromJson(ControlsLayout.Default);
    }

    public void SaveSettings()
    {
        UISoundType.DefaultButtonClick.Play();
        if (controls_container is null)
            return;
        // Inactive elements are included, so hidden controls keep their place in the saved layout
        // too.
        player_data_service.ChangeInputSettings(
            [.. controls_container.GetAllInChildren<VirtualControlElement>(evenInactive: true).Select(static element => element.GetCompleteParams())]);
        Dispatch(NotificationType.ShowAlert, ShowAlertNotificationParams.Notice(locale_service, "ids_settings_virtual_controls_saving_title", "ids_settings_virtual_controls_saving_body"));
    }

    public void CloseDialog()
    {
        UISoundType.DefaultButtonClick.Play();
        StartHide(instant: true);
    }

    public override void OnEscape() => CloseDialog();

    public override void OnEnter() => SaveSettings();

    public void HideSliders()
    {
        current_control = null;
        scale_slider_control?.Owner.SetActive(false);
        alpha_slider_control?.Owner.SetActive(false);
    }

    /// <summary>From now on the sliders change this element.</summary>
    public void ShowControlSettings(VirtualControlElement control)
    {
        // Selecting the same element again returns early, without a second click sound or
        // resetting the sliders.
        if (scale_slider is null || alpha_slider is null || control == current_control)
            return;
        UISoundType.DefaultButtonClick.Play();
        scale_slider_control?.Owner.SetActive(true);
        alpha_slider_control?.Owner.SetActive(true);
        var bounds = control.Settings;
        // Turns the element's value into the slider's 0 to 1: with bounds 0.5 and 1.5, a scale of
        // 1 gives 0.5. No event may be raised here, because current_control still names the
        // previous element.
        scale_slider.SetWithoutEvent((control.Scale - bounds.min_scale) / (bounds.max_scale - bounds.min_scale));
        alpha_slider.SetWithoutEvent((control.Alpha - bounds.min_alpha) / (bounds.max_alpha - bounds.min_alpha));
        current_control = control;
        Write(control);
        SetSlidersPosition(control);
    }

    public void ChangeSlidersPosition(VirtualControlElement control) => SetSlidersPosition(control);

    /// <summary>Below the element, or beside it where there is no room.</summary>
    public void SetSlidersPosition(VirtualControlElement control)
    {
        if (scale_slider_control is null || alpha_slider_control is null)
            return;
        Span<Vector3> corners = stackalloc Vector3[4];
        ((RectTransform)control.Transform).GetWorldCorners(corners);
        // Two opposite corners are enough to get the element's edges and its middle.
        var (low, high) = (corners[0], corners[2]);
        var size = scale_slider_control.Size;
        var screen = World.Module<CameraModule>().ScreenSize;
        var x = Math.Clamp((low.X + high.X) / 2, size.X / 2, screen.X - size.X / 2);
        // The first panel hangs at the element's lower edge, the second below that.
        var y = low.Y - size.Y / 2;
        // The second panel's lower edge lies 1.5 heights below y. With panels 100 high and an
        // element whose lower edge is at 180, y is 130 and that edge would be at -20, so both
        // panels go above the element, the second resting on its upper edge.
        if (y - size.Y * 1.5f < 0)
            y = high.Y + size.Y * 1.5f;
        // Keeps both panels on the screen, which must be at least two panel heights tall, as Clamp
        // throws when its bounds cross.
        y = Math.Clamp(y, size.Y * 1.5f, screen.Y - size.Y / 2);
        scale_slider_control.Position = new Vector3(x, y, 0);
        alpha_slider_control.Position = new Vector3(x, y - size.Y, 0);
    }

    /// <param name="slider_value">0 to 1.</param>
    public void ChangeElementScale(float slider_value)
    {
        if (current_control is not { } control)
            return;
        control.SetScaleValue(slider_value);
        Write(control);
        // Scaling moves the element's edges, so the panels are placed anew; a change of alpha
        // needs no such step.
        SetSlidersPosition(control);
    }

    /// <inheritdoc cref="ChangeElementScale"/>
    public void ChangeElementAlpha(float slider_value)
    {
        if (current_control is not { } control)
            return;
        control.SetAlphaValue(slider_value);
        Write(control);
    }

    protected override void OnAppInitialized()
    {
        base.OnAppInitialized();
        HideSliders();
        StartRoutine(PlaceElements());
    }

    private IEnumerator PlaceElements()
    {
        yield return Wait.FrameEnd;
        // The defaults stay in place when the stored layout is missing, empty or unreadable.
        SetControlsFromJson(ControlsLayout.Default);
        if (UserDBManager.WasInited && UserDBManager.user.Current.virtual_control_settings is { Length: > 0 } own)
            SetControlsFromJson(own);
    }

    /// <summary>
    /// Shows the element's own values, not the slider's 0 to 1, with a decimal point in every
    /// language.
    /// </summary>
    private void Write(VirtualControlElement control)
    {
        if (scale_slider_txt is not null)
            scale_slider_txt.Text = control.Scale.ToString("0.00", CultureInfo.InvariantCulture);
        if (alpha_slider_txt is not null)
            alpha_slider_txt.Text = control.Alpha.ToString("0.00", CultureInfo.InvariantCulture);
    }
}
