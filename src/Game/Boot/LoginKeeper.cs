using System.Collections;
using Microsoft.Data.Sqlite;
using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Match;
using Sixfold.Game.Players;
using Sixfold.Game.Ui;
using Sixfold.Online.Backend;

namespace Sixfold.Game.Boot;

/// <summary>
/// Logs the player in again after the boot: when the server was away, when another one has taken its place (as between players on one
/// machine, when the first one leaves), and when the player comes back from another device.
/// </summary>
public sealed class LoginKeeper : Service
{
    private const float SecondsBetweenLooks = 0.5f;
    private const float SecondsBetweenTries = 5;

    [Inject] private readonly IPlayFabService backend = null!;
    [Inject] private readonly IPlayerDataService player = null!;
    [Inject] private readonly ILocaleService locale = null!;
    [Inject] private readonly IDialogsService dialogs = null!;
    [Inject] private readonly INetService rooms = null!;

    /// <summary>Certificate of a new server that the player has declined.</summary>
    private string? declined;

    /// <summary>The reason why there is no login, as the player was last told it.</summary>
    private (string Reason, bool IsRead)? told;

    public override void Run()
    {
        base.Run();
        StartRoutine(Watch());
    }

    private IEnumerator Watch()
    {
        var (wasAway, wasInLobby, wasSearching) = (false, false, false);
        var state = ProfileState.Current;
        while (true)
        {
            yield return Wait.RealSeconds(SecondsBetweenLooks);
            // A player who only looks round in this program is asked again at each visit to the lobby, and at each search for other
            // players.
            var (isInLobby, isSearching) = (SceneIds.IsInLobby, rooms.IsSearching && !Network.Client.OfflineMode);
            if ((isInLobby && !wasInLobby) || (isSearching && !wasSearching))
                state.AskAgain();
            (wasInLobby, wasSearching) = (isInLobby, isSearching);
            // A match that began has taken the notice away.
            if (!isInLobby && told is { IsRead: false })
                told = null;
            // Before the boot has settled the login there is nothing to renew.
            if (!UserDBManager.IsSettled || state.Stage == ProfileStage.Moving || World.Module<PlayerBackend>() is not { AccountId: not null } server)
                continue;

            wasAway |= !backend.IsOnline;
            // A login can exchange the profile, so it waits until the match is over.
            if (!wasAway || !SceneIds.IsInLobby)
                continue;
            if (server.Client.RefusedFingerprint is { } fingerprint && fingerprint != declined)
                yield return AskForTrust(fingerprint);
            yield return LookElsewhere();
            if (!SceneIds.IsInLobby)
                continue;
            if (state.IsUndecided)
                yield return AskToGoOn(state);
            else if (state.Stage == ProfileStage.Asking)
                yield return AskForProfile(state);
            if (state.Stage is ProfileStage.Elsewhere or ProfileStage.Asking || server.Client.Presence == BackendPresence.Silent || !SceneIds.IsInLobby)
                continue;

            var login = new LoginTry(backend);
            yield return login.Run();
            // The player may have gone on with another program meanwhile, whose copy is not to be settled without asking. Or he has begun a match: what
            // the server says now may no longer hold after it.
            if (state.Stage == ProfileStage.Elsewhere || !SceneIds.IsInLobby)
                continue;
            if (login is { Account: { } account, UserData: { } data } && UserDBManager.IsSettled)
            {
                (wasAway, told) = (false, null);
                yield return Settle(account, data);
            }
            else
            {
                if (login.Obstacle is not (LoginObstacle.None or LoginObstacle.Silence or LoginObstacle.OtherServer))
                    TellOnce(login);
                yield return Wait.RealSeconds(SecondsBetweenTries);
                // When the server doesn't fit this program's version, wait for another one in its place.
                while (login.Obstacle is LoginObstacle.OldGame or LoginObstacle.OldServer && server.Client.Presence == BackendPresence.Online && SceneIds.IsInLobby)
                    yield return Wait.RealSeconds(SecondsBetweenLooks);
            }
        }
    }

    private void TellOnce(LoginTry login)
    {
        var (title, body) = login.Describe(locale);
        if (told?.Reason == body)
            return;

        told = (body, false);
        var notice = ShowAlertNotificationParams.Notice(locale, "", "");
        (notice.Title, notice.Body) = (title, body);
        // By the time that the player has read it, the login may have succeeded, and the next failure is a new one.
        notice.CloseDelegate = (_, _) => told = told is null ? null : (body, true);
        Dispatch(NotificationType.ShowAlert, notice);
    }

    /// <summary>Another server has taken the place of the player's own while the game runs: asks whether to trust it.</summary>
    private IEnumerator AskForTrust(string fingerprint)
    {
        var server = World.Module<PlayerBackend>().Client;
        var question = ShowAlertNotificationParams.Question(locale, "ids_update_alert_title", "", () => server.AcceptServer(fingerprint));
        question.Body = LoginTry.DescribeOtherServer(locale, fingerprint);
        var close = question.CloseDelegate!;
        question.CloseDelegate = (answer, payload) =>
        {
            declined = answer == AlertCloseResult.Negative ? fingerprint : null;
            close(answer, payload);
        };
        Dispatch(NotificationType.ShowAlert, question);
        return WhileOpen(ViewName.AlertDialog);
    }

    /// <summary>
    /// Looks whether the player has gone on with another program, as while this machine slept. A login would throw that one out of its
    /// match.
    /// </summary>
    private IEnumerator LookElsewhere()
    {
        var look = new BackendAnswer<bool>();
        backend.LookElsewhere(() => look.Take(true));
        yield return look;
    }

    private IEnumerator AskToGoOn(ProfileState state)
    {
        var question = ShowAlertNotificationParams.Question(locale, "ids_boot_repaired_title", "ids_played_elsewhere", state.ComeBack);
        question.CloseDelegate += (answer, _) =>
        {
            if (answer == AlertCloseResult.Negative)
                state.LookRound();
        };
        Dispatch(NotificationType.ShowAlert, question);
        return WhileOpen(ViewName.AlertDialog);
    }

    private IEnumerator AskForProfile(ProfileState state)
    {
        var question = new BackendAnswer<bool>();
        backend.ChooseProfile(question.Take);
        yield return question;
        if (!question.Value)
            state.Doubt();
        yield return WhileOpen(ViewName.ChooseAccountDialog);
    }

    /// <summary>
    /// Waits while the question is open. If something else closes it, such as a match that was found, it is asked again later.
    /// </summary>
    private IEnumerator WhileOpen(ViewName question)
    {
        while (dialogs.IsAnyOpen(view => view is BaseViewController { ViewName: var name } && name == question))
            yield return null;
    }

    private IEnumerator Settle(LoginAnswer account, IReadOnlyDictionary<string, UserDataValue> data)
    {
        Log("The player is online again.");
        // The player has been in the lobby already, so its greeting and offers aren't shown again.
        var wasWelcomed = UserDBManager.user.Current.firstLaunch;
        if (!TrySettle(data, out var isReplaced))
        {
            yield return Wait.RealSeconds(SecondsBetweenTries);
            yield break;
        }

        if (isReplaced)
        {
            // Start the game over: all pages still show the old profile, and a new player has to get the first things.
            player.ReloadGame();
            yield break;
        }

        UserDBManager.user.Current.firstLaunch = wasWelcomed;
        UserDBManager.user.Current.Save();
        var name = new BootName(backend, player);
        yield return name.Settle(account.DisplayName);
        var news = string.Join("\n\n", new[] { name.Describe(locale), ProfileNews.Describe(locale) }.OfType<string>());
        if (news.Length == 0)
            yield break;
        yield return Wait.Until(static () => SceneIds.IsInLobby);
        var notice = ShowAlertNotificationParams.Notice(locale, "ids_boot_repaired_title", "");
        notice.Body = news;
        notice.CloseDelegate = static (_, _) => ProfileNews.MarkRead();
        Dispatch(NotificationType.ShowAlert, notice);
    }

    /// <returns>False when the disk refuses the profile from the server: it is tried again.</returns>
    private bool TrySettle(IReadOnlyDictionary<string, UserDataValue> data, out bool isReplaced)
    {
        var isOther = false;
        UserDBManager.ProfileReplaced += NoteOther;
        try
        {
            ProfileRestore.Settle(data, backend);
            return true;
        }
        catch (Exception error) when (error is SqliteException or IOException or UnauthorizedAccessException)
        {
            Engine.Log.Exception(error, "taking up the player's profile");
            return false;
        }
        finally
        {
            UserDBManager.ProfileReplaced -= NoteOther;
            isReplaced = isOther;
        }

        void NoteOther() => isOther = true;
    }
}
