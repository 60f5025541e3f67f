using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Parties;
using Sixfold.Game.Services;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Lobby;

/// <summary>Where the same buttons of several views lead.</summary>
public sealed class LobbyLinks : DIBehaviour
{
    /// <summary>Leads to where players meet outside the game; hidden while there is no such place.</summary>
    public SceneObject? communityButton;

    [Inject] private readonly ILocaleService localeService = null!;
    [Inject] private readonly IPartyService parties = null!;

    public void OnOpenChangeNameDialog() => Open(ViewName.ChangeNameDialog);

    /// <summary>Chooses a map. A member of a party is shown the party instead, whose owner chooses.</summary>
    public void OnSelectLevelButtonClick() => Open(parties.Current is { IsOwner: false } ? ViewName.TeamLobbyScreen : ViewName.ChooseLevelDialog);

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
        Links.Open(GameSettings.MailToString, TellAddress);
    }

    public void OnDiscordClick()
    {
        UISoundType.DefaultButtonClick.Play();
        if (PublisherSettings.Instance.CommunityAddress is { } community)
            Links.Open(community);
    }

    protected override void OnAppInitialized()
    {
        base.OnAppInitialized();
        communityButton.SafeSetActive(PublisherSettings.Instance.CommunityAddress is not null);
    }

    /// <summary>Shows the address of the support, for a player who writes mails in another program.</summary>
    private void TellAddress()
    {
        var address = GameSettings.Instance.EmailAddres;
        StringUtil.CopyToClipboard(address);
        var notice = ShowAlertNotificationParams.Notice(localeService, "ids_settings_contact", "", "ids_text_copied");
        notice.Body = address;
        Dispatch(NotificationType.ShowAlert, notice);
    }

    private void Open(ViewName view, ViewCreationOptions options = default)
    {
        UISoundType.DefaultButtonClick.Play();
        Dispatch(NotificationType.ShowView, ShowViewNotificationParams.Get(view, options));
    }
}
