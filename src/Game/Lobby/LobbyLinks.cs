using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Lobby;

/// <summary>Where the same buttons of several views lead.</summary>
public sealed class LobbyLinks : DIBehaviour
{
    public void OnOpenChangeNameDialog() => Open(ViewName.ChangeNameDialog);

    public void OnSelectLevelButtonClick() => Open(ViewName.ChooseLevelDialog);

    public void OnRateClick() => Open(ViewName.RateGameDialog, ViewCreationOptions.NoShroud);

    /// <summary>The page of the settings on which the profile is tied to accounts.</summary>
    public void OnOpenAccounts()
    {
        UISoundType.DefaultButtonClick.Play();
        Dispatch(NotificationType.ChangeTabOnMenuWidget, new NotificationParams(new object[] { (int)ViewName.SettingsScreen, true }));
    }

    /// <summary>A letter to the support.</summary>
    public void OnContactClick()
    {
        UISoundType.DefaultButtonClick.Play();
        Links.Open(GameSettings.MailToString);
    }

    private void Open(ViewName view, ViewCreationOptions options = default)
    {
        UISoundType.DefaultButtonClick.Play();
        Dispatch(NotificationType.ShowView, ShowViewNotificationParams.Get(view, options));
    }
}
