/*
 * Closes on the shroud or the close button, and lets OnEnter start a map when there is no choice
 * to make.
 */
using Sixfold.Game.Ui;

namespace Sixfold.Game.Economy;

/// <summary>The zombie maps as posters. Each fills itself: <see cref="MissionsScreenItem"/>.</summary>
public sealed class MissionsDialog : BaseViewController
{
    public override void OnShroudClicked() => OnCloseClick();

    public override void OnEnter()
    {
        var posters = new List<MissionsScreenItem>();
        Owner.GetAllInChildren(posters);
        // Two posters, or a start button hidden by rank, leave OnEnter without effect.
        if (posters is [{ startButton.Owner.IsActive: true } only])
            only.OnStartButtonClick();
    }

    public void OnCloseClick()
    {
        UISoundType.DefaultButtonClick.Play();
        CloseAndShowOthers();
    }
}
