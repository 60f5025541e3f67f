/*
 * Asks for the search for a match to start, by a click or through OnEnter, with two sounds, and
 * then closes itself.
 */
using Sixfold.Game.Core;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Hud;

/// <summary>Points at the way into the first match.</summary>
public sealed class PlayTipDialog : BaseViewController
{
    public override void OnEnter() => OnPlayButtonClick();

    public void OnPlayButtonClick()
    {
        UISoundType.PlayButton.Play();
        UISoundType.StartSearchMatch.Play();
        Dispatch(NotificationType.LobbyScreenStartSearchingMatch);
        CloseItself();
    }
}
