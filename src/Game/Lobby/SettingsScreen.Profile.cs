using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Lobby;

/// <summary>What concerns the player's profile, and help.</summary>
public sealed partial class SettingsScreen
{
    public void OnOpenChangeNameDialog()
    {
        Click();
        Dispatch(NotificationType.ShowView, ShowViewNotificationParams.Get(ViewName.ChangeNameDialog));
    }

    public void OnContactClick()
    {
        Click();
        Links.Open(GameSettings.MailToString);
    }

    public void OnDeleteProfile() => Ask("ids_settings_delete_profile", "ids_settings_delete_profile_text", DeleteProfile);

    /// <summary>The program's end uploads the empty profile in place of the server's copy.</summary>
    private void DeleteProfile()
    {
        UserDBManager.StartNewProfile();
        GameSettings.ClearAllPlayerPrefs();
        World.Quit();
    }
}
