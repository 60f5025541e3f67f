/*
 * Writes the two counts from GrindSettings into one label when the app is initialized, and leads
 * on to MissionsDialog. OnEnter does the same as a click on the mission, and OnEscape the same as
 * closing the screen.
 */
using System.Globalization;
using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Economy;

/// <summary>How far the player has come on all zombie maps together, and the way to them.</summary>
public sealed class MissionSelectScreen : BaseViewController
{
    public Label? levelsField;

    [Inject] private readonly ILocaleService locale_service = null!;
    [Inject] private readonly GrindSettings grind_settings = null!;

    public void OnMissionSelectedClick()
    {
        UISoundType.DefaultButtonClick.Play();
        Dispatch(NotificationType.ShowView, ShowViewNotificationParams.Get(ViewName.MissionsDialog));
    }

    public override void OnEscape() => CloseScreen();

    public override void OnEnter() => OnMissionSelectedClick();

    public void CloseScreen()
    {
        UISoundType.DefaultButtonClick.Play();
        CloseItself();
    }

    protected override void OnAppInitialized()
    {
        base.OnAppInitialized();
        grind_settings.GetAllPlayedMapCount(out var played, out var all);
        // With 3 played of 12 the label reads "3/12", and the localized words stand on the line
        // below.
        levelsField.Write(string.Create(CultureInfo.InvariantCulture, $"{played}/{all}<br>{locale_service.GetString("ids_missions_completed")}"));
    }
}
