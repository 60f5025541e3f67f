using Sixfold.Engine;
using Sixfold.Game.Core;

namespace Sixfold.Game.Data;

/// <summary>What this build is, and what it tells the servers.</summary>
public sealed class ApplicationSettings : DataAsset, ISettings
{
    public const string SETTINGS_ASSET_PATH = "Settings/ApplicationSettings";

    public string appVersion = "0.0.0";
    public string appVersionCode = "";

    /// <summary>Only players with the same text meet in a match.</summary>
    public string appVersionPUN = "";

    public string appVersionChat = "";

    /// <summary>Follows the device id in the login.</summary>
    public string game_prefix = "ZR";

    /// <summary>Debug tools remove themselves.</summary>
    public bool production;

    /// <summary>Turns the debug tools on, for this run. Such a program only meets its like in matches and chat.</summary>
    public void BecomeDevelopers()
    {
        production = false;
        appVersionPUN += " developer";
        appVersionChat += " developer";
    }

    public static ApplicationSettings Instance => DataSet.Load<ApplicationSettings>(SETTINGS_ASSET_PATH);
}
