using System.Collections;
using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Economy;
using Sixfold.Game.Match;
using Sixfold.Game.Parties;
using Sixfold.Game.Players;
using Sixfold.Game.Services;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Lobby;

/// <summary>
/// What opens by itself before a player who comes to the lobby's first screen: <see cref="Greet"/> names it in its order. Each window waits until the one
/// before has closed and the player is free. Whoever goes on before the end gets the rest when he is back.
/// </summary>
public sealed class Greetings : DIBehaviour
{
    /// <summary>After a window: before the player can reach for something, and before the day's coins fly, which wait behind the offer.</summary>
    private const float SecondsBetween = 0.3f;

    [Inject] private readonly IDialogsService dialogs = null!;
    [Inject] private readonly IMatchLauncherService launcher = null!;
    [Inject] private readonly INetService rooms = null!;
    [Inject] private readonly IPartyService parties = null!;
    [Inject] private readonly IPlayerDataService player = null!;
    [Inject] private readonly IPushNotificationsService reminders = null!;
    [Inject] private readonly GameSettings settings = null!;
    [Inject] private readonly OffersSettings offers = null!;

    private static UserRecord User => UserDBManager.user.Current;

    /// <summary>
    /// Nothing else lies before the player, as the program's sign at its start. No match calls him: neither a search, nor his party, nor the one that he
    /// dropped out of. And he goes on with the profile here, or the day's reward would be lost with it.
    /// </summary>
    private bool IsPlayerFree => Get<LobbyScreen>() is not { IsPlayerBusy: true } && !launcher.IsActiveSearching && !rooms.HasWayBack
        && parties is { NextMatch: null } and not { Current: { WaitPlayersInRoom: true, InGame: false } }
        && ProfileState.Current.Stage is not (ProfileStage.Elsewhere or ProfileStage.Asking) && !SceneIds.IsSignShown;

    protected override void OnEnable()
    {
        base.OnEnable();
        // A player without a first match sees the way to it, and nothing in front.
        if (User is { isMetaTutorialFinished: true, totalGamePlayCount: > 0 })
            StartRoutine(Greet());
    }

    private IEnumerator Greet()
    {
        reminders.StartSendNotification = true;
        yield return Wait.Until(() => IsPlayerFree);

        // The program was stopped before the match's result could show it.
        if (User.is_new_rank)
            yield return Show(ViewName.RankUpDialog, data: player.Rank);

        // Whoever closes the question has answered it, too.
        if (User.totalGamePlayCount == settings.OpenChangeNicknameScreenAfter && !User.playerNameChanged)
            yield return Show(ViewName.ChangeNameDialog);

        if (DailyRewardsSetting.Instance.TryBeginDay(DateTime.UtcNow))
            yield return Show(ViewName.DailyRewardsDialog, data: DailyRewardsDialog.DataOfToday(isTaken: false));

        // Once since the program's start.
        var wasOffered = User.firstLaunch;
        User.firstLaunch = true;
        if (!wasOffered && offers.FindOfferOfDay(DateTime.Now, Belongings.HasNews) is { } offer)
            yield return Show(ViewName.OfferDialog, ViewCreationOptions.NoShroud, offer.ProductID);
    }

    /// <summary>Ends once the next window may open.</summary>
    private IEnumerator Show(ViewName view, ViewCreationOptions options = default, object? data = null)
    {
        Dispatch(NotificationType.ShowView, ShowViewNotificationParams.Get(view, options, data));
        yield return Wait.Until(() => !dialogs.IsAnyOpen(open => open.ViewName == view));
        yield return Wait.Seconds(SecondsBetween);
        yield return Wait.Until(() => IsPlayerFree);
    }
}
