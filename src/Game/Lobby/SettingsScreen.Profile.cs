using Sixfold.Engine;
using Sixfold.Game.Data;

namespace Sixfold.Game.Lobby;

/// <summary>The end of the player's profile.</summary>
public sealed partial class SettingsScreen
{
    public void OnDeleteProfile() => Ask("ids_settings_delete_profile", "ids_settings_delete_profile_text", DeleteProfile);

    /// <summary>Deletes the profile on the server first. Otherwise the next login would bring it back from there.</summary>
    private void DeleteProfile()
    {
        WaitForServer();
        playFabService.DeleteUserData(answer =>
        {
            StopWaiting();
            if (answer is null)
            {
                // What the player wants to delete isn't what he has on this device, so the lobby asks first whether he goes on here.
                if (ProfileState.Current.Stage == ProfileStage.Elsewhere)
                    ProfileState.Current.AskAgain();
                else
                    Tell("ids_alert_check_internet_label", "ids_alert_check_internet_text");
                return;
            }
            UserDBManager.StartNewProfile();
            GameSettings.ClearAllPlayerPrefs();
            World.Quit();
        });
    }
}
