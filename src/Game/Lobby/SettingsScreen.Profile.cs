using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;

namespace Sixfold.Game.Lobby;

/// <summary>The end of the player's profile.</summary>
public sealed partial class SettingsScreen
{
    public void OnDeleteProfile() => Ask("ids_settings_delete_profile", "ids_settings_delete_profile_text", DeleteProfile);

    /// <summary>The program's end uploads the empty profile in place of the server's copy.</summary>
    private void DeleteProfile()
    {
        UserDBManager.StartNewProfile();
        GameSettings.ClearAllPlayerPrefs();
        World.Quit();
    }
}
