using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Match;
using Sixfold.Game.Parties;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Lobby;

/// <summary>
/// Begins the next search by itself after a quick match, until the player cancels one. The search gives way to everything that the player
/// opens and to calls of friends, so that no match takes the player away from there; it begins anew once the player is back. Where it
/// would lead to bots alone there is none, because their match would begin at once.
/// </summary>
public sealed class NextSearch : DIBehaviour
{
    private const int SecondsTold = 7;

    /// <summary>
    /// Seconds without anything open or in the player's hands before the search begins, so that he can first look what is new.
    /// </summary>
    public float pause = 1;

    /// <summary>Counts the last seconds before a search.</summary>
    public Label? notice;

    [Inject] private readonly IMatchLauncherService matchLauncher = null!;
    [Inject] private readonly INetService netService = null!;
    [Inject] private readonly IPlayFabService playFabService = null!;
    [Inject] private readonly IPartyService parties = null!;
    [Inject] private readonly ILocaleService localeService = null!;

    private float idleSeconds;

    /// <summary>The running search was begun here, not by the player.</summary>
    private bool hasBegun;

    private bool MayMeetOthers => playFabService.IsOnline && !GameSettings.is_offline_mode && !netService.IsCautious;

    protected override void OnFrame()
    {
        var isBusy = Owner.Get<LobbyScreen>() is { IsPlayerBusy: true };
        hasBegun &= matchLauncher.IsActiveSearching;
        if (hasBegun && isBusy)
            GiveWay();
        // After a lost match the player decides about the next one, and in a party its owner does.
        var isDue = !isBusy && parties.Current is null && matchLauncher is { IsMatchStartedFromSearch: true, IsActiveSearching: false } && MayMeetOthers && !netService.HasWayBack;
        idleSeconds = isDue && !World.Module<InputModule>().IsInUse ? idleSeconds + Time.Delta : 0;
        Announce(pause - idleSeconds);
        if (idleSeconds < pause)
            return;
        // Friends may call the player during this search, too.
        Owner.Get<LobbyScreen>()?.StartSearch();
        hasBegun = true;
    }

    /// <summary>Ends the search even when the lobby's screen is only hidden, as by a case or the first-person view.</summary>
    protected override void OnDisable()
    {
        if (hasBegun && matchLauncher.IsActiveSearching && !World.IsQuitting)
            GiveWay();
        base.OnDisable();
    }

    private void Announce(float seconds)
    {
        var isNear = seconds is > 0 and <= SecondsTold;
        notice.SafeGetSceneObject().SafeSetActive(isNear);
        if (isNear)
            notice.Write(localeService.Format("ids_next_match_in", (int)MathF.Ceiling(seconds)));
    }

    private void GiveWay()
    {
        hasBegun = false;
        matchLauncher.InterruptSearching();
        Owner.Get<LobbyScreen>()?.match_search_panel?.Hide();
    }
}
