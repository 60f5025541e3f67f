using System.Collections;
using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Ui;
using Sixfold.Online.Backend;

namespace Sixfold.Game.Boot;

/// <summary>
/// Brings the player back online after the boot: when his server was away, and when another one has taken its place, as between players on
/// one machine whose first has gone home.
/// </summary>
public sealed class LoginKeeper : Service
{
    private const float SecondsBetweenLooks = 0.5f;
    private const float SecondsBetweenTries = 5;

    [Inject] private readonly IPlayFabService backend = null!;
    [Inject] private readonly IPlayerDataService player = null!;
    [Inject] private readonly ILocaleService locale = null!;

    public override void Run()
    {
        base.Run();
        StartRoutine(Watch());
    }

    private IEnumerator Watch()
    {
        var wasAway = false;
        while (true)
        {
            yield return Wait.RealSeconds(SecondsBetweenLooks);
            // Until the boot has settled the login there is none to keep.
            if (!UserDBManager.IsSettled || World.Module<PlayerBackend>() is not { AccountId: not null, IsMoving: false } server)
                continue;

            wasAway |= !backend.IsOnline;
            // The profile may be exchanged by the login, so it waits for the end of a match.
            if (!wasAway || server.Client.Presence == BackendPresence.Silent || !SceneIds.IsInLobby)
                continue;

            var login = new LoginTry(backend);
            yield return login.Run();
            if (login is { Account: { } account, UserData: { } data } && UserDBManager.IsSettled && SceneIds.IsInLobby)
            {
                wasAway = false;
                yield return Settle(account, data);
            }
            else if (login.NeedsUpdate)
            {
                Dispatch(NotificationType.ShowAlert, ShowAlertNotificationParams.Notice(locale, "ids_update_alert_title", "ids_update_alert_body"));
                // Another one may come in its place.
                while (server.Client.Presence == BackendPresence.Online)
                    yield return Wait.RealSeconds(SecondsBetweenLooks);
            }
            else
            {
                yield return Wait.RealSeconds(SecondsBetweenTries);
            }
        }
    }

    private IEnumerator Settle(LoginAnswer account, IReadOnlyDictionary<string, UserDataValue> data)
    {
        Log("The player is online again.");
        // The program runs on, so whoever has been welcomed to the lobby isn't met by its offers again.
        var wasWelcomed = UserDBManager.user.Current.firstLaunch;
        ProfileRestore.Settle(data, backend);
        UserDBManager.user.Current.firstLaunch = wasWelcomed;
        UserDBManager.user.Current.Save();
        var name = new BootName(backend, player);
        yield return name.Settle(account.DisplayName);
        if (name.Describe(locale) is not { } change)
            yield break;
        var notice = ShowAlertNotificationParams.Notice(locale, "ids_boot_repaired_title", "");
        notice.Body = change;
        Dispatch(NotificationType.ShowAlert, notice);
    }
}
