using System.Collections;
using Sixfold.Engine;
using Sixfold.Game.Data;
using Sixfold.Game.Ui;
using Sixfold.Online;
using Sixfold.Online.Backend;

namespace Sixfold.Game.Boot;

/// <summary>One try to log in and to read the player's data on the backend.</summary>
internal sealed class LoginTry(IPlayFabService backend)
{
    public LoginAnswer? Account { get; private set; }

    /// <summary>Why the try has failed. When the versions don't fit, the profile isn't asked for.</summary>
    public LoginObstacle Obstacle { get; private set; }

    /// <summary>For <see cref="ProfileRestore"/>. Null when the try has failed.</summary>
    public IReadOnlyDictionary<string, UserDataValue>? UserData { get; private set; }

    /// <summary>Fingerprint of the server that was refused in place of the known one.</summary>
    public string? OtherServer { get; private set; }

    private static string Server => PlayerBackend.Address.Place;

    private static BackendClient Client => World.Current.Module<PlayerBackend>().Client;

    /// <summary>The question whether the player accepts this server in place of the known one.</summary>
    public static string DescribeOtherServer(ILocaleService locale, string fingerprint) => locale.Format("ids_boot_server_changed", Server, ServerAddress.Spell(fingerprint));

    public IEnumerator Run()
    {
        var login = new BackendAnswer<LoginAnswer>();
        backend.LoginPlayFab(login.Take);
        yield return login;
        Account = login.Value;
        if (Account is null)
        {
            OtherServer = Client.RefusedFingerprint;
            Obstacle = Client.LoginError?.Code switch
            {
                null or BackendErrorCode.Unreachable => PlayerBackend.IsDataNewer ? LoginObstacle.NewerData : LoginObstacle.Silence,
                BackendErrorCode.OtherServer => OtherServer is null ? LoginObstacle.Silence : LoginObstacle.OtherServer,
                BackendErrorCode.StorageFull => LoginObstacle.FullDisk,
                _ => LoginObstacle.Refusal,
            };
            yield break;
        }

        var version = new BackendAnswer<bool>();
        backend.IsNewVersionAvaliable(version.Take);
        yield return version;
        if (version.Value || backend.IsServerOlder)
        {
            Obstacle = version.Value ? LoginObstacle.OldGame : LoginObstacle.OldServer;
            yield break;
        }

        var userData = new BackendAnswer<IReadOnlyDictionary<string, UserDataValue>>();
        backend.LoadUserData(userData.Take);
        yield return userData;
        UserData = userData.Value;
        if (UserData is null)
            Obstacle = LoginObstacle.Silence;
    }

    /// <summary>The words that tell the player about the obstacle.</summary>
    public (string Title, string Body) Describe(ILocaleService locale) =>
        (locale.GetString(Obstacle == LoginObstacle.Silence ? "ids_alert_check_internet_label" : "ids_update_alert_title"), Obstacle switch
        {
            LoginObstacle.OldGame => locale.GetString("ids_update_alert_body"),
            LoginObstacle.NewerData => locale.GetString("ids_boot_data_newer"),
            LoginObstacle.OldServer when PlayerBackend.Address.IsOnThisMachine => locale.GetString("ids_boot_own_server_older"),
            LoginObstacle.OldServer => locale.Format("ids_boot_server_older", Server),
            LoginObstacle.OtherServer => DescribeOtherServer(locale, OtherServer!),
            LoginObstacle.FullDisk => locale.Format("ids_boot_server_full", PlayerBackend.Address.IsOnThisMachine ? locale.GetString("ids_this_computer") : Server),
            LoginObstacle.Refusal => locale.Format("ids_boot_server_refuses", Server, (int)Client.LoginError!.Code),
            _ => locale.Format("ids_boot_server_silent", Server),
        });
}
