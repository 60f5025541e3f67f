using System.Collections;
using Sixfold.Engine;
using Sixfold.Game.Data;
using Sixfold.Game.Players;
using Sixfold.Game.Ui;
using Sixfold.Online.Backend;

namespace Sixfold.Game.Boot;

/// <summary>Logs the player in while the boot goes on, and settles which copy of the profile holds.</summary>
internal sealed class BootLogin(IPlayFabService backend, IPlayerDataService player, ILocaleService locale, LoadingBar bar)
{
    private const int MAX_PLAYFAB_CONNECTION_TRY = 5;

    // A server may accept connections and never answer. Without this limit the player would wait for minutes.
    private const double SecondsUntilAlert = 20;

    /// <summary>When the game that had the server has just ended, another game starts one within a few seconds.</summary>
    private const float SecondsBetweenTries = 1;

    private static readonly PerWorld<int> tries = new();

    /// <summary>Settled last, after the profile.</summary>
    public BootName Name { get; } = new(backend, player);

    /// <summary>Attempts since the last one that worked, also those before a reload.</summary>
    internal static ref int current_playfab_connection_try => ref tries.Value;

    /// <summary>The backend has no profile of this player, who therefore gets what everybody starts with.</summary>
    public bool IsFirstLoad { get; private set; }

    /// <summary>
    /// Ends once <see cref="UserDBManager.checkingUserProfileOnServer"/> is cleared, or with an alert that leads out of the game. A failed
    /// request counts like a failed login, so that it never makes an old player look like a new one.
    /// </summary>
    public IEnumerator LoginPlayFab()
    {
        var alertAt = Time.PatientNow + SecondsUntilAlert;
        while (true)
        {
            ProfileState.Current.StartOver();
            var login = new LoginTry(backend);
            yield return login.Run();
            current_playfab_connection_try++;
            if (login.Obstacle is LoginObstacle.OldGame or LoginObstacle.NewerData)
            {
                Tell(login);
                yield break;
            }
            if (login is { Account: { } account, UserData: { } data })
            {
                current_playfab_connection_try = 0;
                yield return Settle(account, data);
                yield break;
            }
            if (login.Obstacle is LoginObstacle.Silence or LoginObstacle.Refusal && current_playfab_connection_try <= MAX_PLAYFAB_CONNECTION_TRY && Time.PatientNow < alertAt)
            {
                yield return Wait.Seconds(SecondsBetweenTries);
                continue;
            }

            // A database that can't be opened has a message of its own, which ends this routine.
            while (!UserDBManager.WasInited)
                yield return null;
            if (login.Obstacle != LoginObstacle.OtherServer)
            {
                Tell(login);
                yield break;
            }
            yield return AskForTrust(login);
            alertAt = Time.PatientNow + SecondsUntilAlert;
        }
    }

    /// <summary>Asks whether the player trusts the server. Ends when the player agrees; otherwise the game is left.</summary>
    private IEnumerator AskForTrust(LoginTry login)
    {
        var isTrusted = false;
        var (title, body) = login.Describe(locale);
        bar.ShowAlert(title, body, locale.GetString("ids_no"), locale.GetString("ids_yes"), Answer, null);
        while (!isTrusted)
            yield return null;

        void Answer(bool isNo, object? data)
        {
            if (isNo)
                World.Current.Quit();
            else
                World.Current.Module<PlayerBackend>().Client.AcceptServer(login.OtherServer!);
            isTrusted = !isNo;
        }
    }

    private IEnumerator Settle(LoginAnswer account, IReadOnlyDictionary<string, UserDataValue> data)
    {
        while (!UserDBManager.WasInited)
            yield return null;
        IsFirstLoad = ProfileRestore.Settle(data, backend);
        // The operator's patch may contain a name for a new player, so wait until it is applied.
        while (World.Current.Module<PlayerBackend>().WaitingPatch.Length > 0)
            yield return null;
        yield return Name.Settle(account.DisplayName);
    }

    /// <summary>The button leaves the game.</summary>
    private void Tell(LoginTry login)
    {
        var (title, body) = login.Describe(locale);
        bar.ShowAlert(title, body, locale.GetString("ids_leave_game"), static () => World.Current.Quit());
    }
}
