using System.Globalization;
using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Players;
using Sixfold.Game.Ui;
using Sixfold.Online.Backend;

namespace Sixfold.Game.Economy;

/// <summary>The player's league and place in it, on the button that leads to the standings.</summary>
public sealed class LocalLeaderboardInfo : DIBehaviour
{
    /// <summary>Place in the league's standings.</summary>
    public Label? positionText;

    /// <summary>Holds the two arrows that tell how many places the player has moved.</summary>
    public SceneObject? progressObject;

    public SceneObject? upProgressObject, downProgressObject;
    public Label? upProgressText, downProgressText;

    /// <summary>All but the loader.</summary>
    public SceneObject? mainObject;

    public SceneObject? loader;

    /// <summary>Shines until a new league has been celebrated in the standings.</summary>
    public Image? newLeagueGlow;

    public Image? leagueImage;

    /// <summary>League points, and how far they have come to the next league.</summary>
    public Label? progressGroupText;

    public Slider? progressLine;

    [Inject] private readonly IPlayerDataService playerDataService = null!;
    [Inject] private readonly IPlayFabService playFabService = null!;

    private bool wasOnline;

    public void StartGetData()
    {
        loader.SafeSetActive(true);
        mainObject.SafeSetActive(false);
        leagueImage.SafeGetSceneObject().SafeSetActive(false);
        DisableGlow();
        Ask();
    }

    public void DisableGlow() => newLeagueGlow.SafeGetSceneObject().SafeSetActive(false);

    protected override void OnAppInitialized()
    {
        base.OnAppInitialized();
        Subscribe(NotificationType.ClickMainMenuTab, (_, _) => Ask());
        wasOnline = playFabService.IsOnline;
        StartGetData();
    }

    /// <summary>After a match whose server has gone, the lobby opens before the player is logged in again.</summary>
    protected override void OnFrame()
    {
        if (wasOnline == playFabService.IsOnline)
            return;
        wasOnline = !wasOnline;
        if (wasOnline)
            Ask();
    }

    private void Ask() => playFabService.GetLocalPlayerStatistic(Statistics.LeaguePoints, LocalPlayerInfoCallback);

    /// <param name="entry">Null when the server didn't answer: what is shown stays.</param>
    private void LocalPlayerInfoCallback(LeaderboardRow? entry)
    {
        if (!this.Exists() || entry is null)
            return;
        newLeagueGlow.SafeGetSceneObject().SafeSetActive(UserDBManager.user.Current.is_new_league);
        ShowLeague(playerDataService.LigueScore);

        var isPlaced = entry.Value >= LeaguesSettings.FirstStanding;
        positionText.Write(isPlaced ? (entry.Position + 1).ToString(CultureInfo.InvariantCulture) : "?");
        UserDBManager.userPlayersRaiting.ApplyRating(entry, LeaderboardType.League);
        var delta = isPlaced ? UserDBManager.userPlayersRaiting.Find(entry.PlayerId, LeaderboardType.League)?.deltaPosition ?? 0 : 0;
        progressObject.SafeSetActive(delta != 0);
        upProgressObject.SafeSetActive(delta > 0);
        downProgressObject.SafeSetActive(delta < 0);
        upProgressText.Write(Math.Abs(delta).ToString(CultureInfo.InvariantCulture));
        downProgressText.Write(Math.Abs(delta).ToString(CultureInfo.InvariantCulture));
        loader.SafeSetActive(false);
        mainObject.SafeSetActive(true);
    }

    private void ShowLeague(int score)
    {
        var league = LeaguesSettings.Instance.GetLeague(score);
        var way = (LeaguesSettings.Instance.GetNextLeague(score) ?? league).LigueScore - league.LigueScore;
        progressLine?.NormalizedValue = way > 0 ? (float)(score - league.LigueScore) / way : 1;
        progressGroupText.Write(score.ToString(CultureInfo.InvariantCulture));
        leagueImage.SafeGetSceneObject().SafeSetActive(true);
        leagueImage?.Sprite = league.GetImage;
    }
}
