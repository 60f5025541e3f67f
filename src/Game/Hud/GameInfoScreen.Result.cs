using System.Collections;
using System.Globalization;
using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Lobby;
using Sixfold.Game.Match;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Hud;

// What the match brought: first the players of the team, then the way to the next rank, point by point.
public sealed partial class GameInfoScreen
{
    public SceneObject? VictoryLabel;
    public SceneObject? DefeatLabel;
    public SceneObject? DrawLabel;

    public SceneObject? mapPicture;

    /// <summary>Shines on winners.</summary>
    public SceneObject? winLight;

    /// <summary>The first page.</summary>
    public BattleVictoryPage? VictoryPage;

    /// <summary>The tables with everybody's kills. The first page shows only the teams' points.</summary>
    public SceneObject? TeamLists;

    /// <summary>The page of the rank.</summary>
    public SceneObject? RatingPage;

    /// <summary>The point that is being added.</summary>
    public Label? currentPointName;

    public Label? currentPointValue;
    public Image? myRankImage;
    public Image? nextRankImage;
    public Label? myRankNumberText;
    public Label? nextRankNumberText;
    public Label? myRankNameText;
    public Label? nextRankNameText;

    /// <summary>What is missing to the next rank.</summary>
    public Label? leftRatingText;

    public Label? currentRatingText;
    public ProgressSliderController? progressViewController;

    /// <summary>All that was added so far.</summary>
    public Label? addAmountText;

    /// <summary>Why a defeat ends here, without pay.</summary>
    public SceneObject? lossNote;

    public BadgeItem? badgePrefab;
    public SceneObject? badgeContent;

    /// <summary>Seconds per point, and after each.</summary>
    public float duration = 1;

    /// <inheritdoc cref="duration"/>
    public float pauseDuration = 1;

    public float minBotReactionInterval = 0.2f;
    public float maxBotReactionInterval = 1;

    private List<PointsInfo> m_points = [];

    /// <summary>What a win has paid, and lets the player choose; null after a defeat.</summary>
    private MatchReward? reward;

    private int rankBefore = 1, ratingBefore;
    private bool _isWinner, m_victoryScreen, m_forceEnd, m_addProcess, isGoingOn;

    public void OnContinueButtonClick()
    {
        if (m_victoryScreen)
        {
            m_victoryScreen = false;
            UISoundType.DefaultButtonClick.Play();
            InitProgressRating();
        }
        else if (!m_addProcess)
        {
            GoOn();
        }
        else if (!m_forceEnd)
        {
            m_forceEnd = true;
            progressViewController?.Skip();
            ShowRankUpDialog();
        }
    }

    public override void OnEnter()
    {
        if (_type == TypeOpen.FinalResult && canvasGroup is not { Interactable: false })
            OnContinueButtonClick();
    }

    private static PlayerRankRecord? FindRank(int rank) => DBManager.playerRankTable.GetRecordById<PlayerRankRecord>(rank);

    private void BookResult(TeamDeathMatchModeResult match, int own, int enemy)
    {
        _isWinner = own >= enemy;
        if (match.PlayersInfos.FirstOrDefault(static info => info.id == OwnId) is { } info)
            Book(info, info.killCount == match.PlayersInfos.Max(static other => other.killCount), own.CompareTo(enemy));
    }

    private void ShowResult(TeamDeathMatchModeResult match, int own, int enemy)
    {
        m_victoryScreen = true;
        VictoryLabel?.SetActive(own > enemy);
        DefeatLabel?.SetActive(own < enemy);
        DrawLabel?.SetActive(own == enemy);
        winLight?.SetActive(own > enemy);
        mapPicture?.SetActive(true);
        RatingPage?.SetActive(false);
        if (VictoryPage is { } page)
        {
            page.Owner.SetActive(true);
            var hasFighters = page.Draw(match, own >= enemy);
            page.Owner.SetActive(hasFighters);
            TeamLists?.SetActive(!hasFighters);
            if (hasFighters)
                StartRoutine(page.ShowCharacters(own.CompareTo(enemy)));
        }
        StartRoutine(TellResult(own, enemy));
    }

    private IEnumerator TellResult(int own, int enemy)
    {
        yield return Wait.FrameEnd;
        ResultMusic.Begin(_isWinner);
        Dispatch(NotificationType.OnGameResult, new NotificationParams(_isWinner));
        (MainMenu.matchWasFinished, LobbyTipsWidget.showTips) = (true, true);
        LobbyTipsWidget.tipType = own == enemy ? TipType.Draw : (own > enemy, UserDBManager.user.Current.wasPayment) switch
        {
            (true, false) => TipType.Win,
            (false, false) => TipType.Loss,
            (true, true) => TipType.WinNoADS,
            (false, true) => TipType.LossNoADS,
        };
    }

    /// <summary>Books everything that the match changes for the player, in one step. The pages only show it.</summary>
    private void Book(PlayerGameInfo own, bool isBest, int outcome)
    {
        var user = UserDBManager.user.Current;
        (rankBefore, ratingBefore) = (playerDataService.Rank, playerDataService.Rating);
        m_points = MatchPoints.Of(own, FindRank(rankBefore)!, user, isBest, outcome, localeService);
        var total = m_points.Sum(static point => point.value);
        BattleStatsWatcher.RecieveAction(BattleTitleAction.SetRating, total);
        BattleStatsWatcher.RecieveAction(BattleTitleAction.InvPrice, own.TotalInventoryPrice);
        UserDBManager.SaveTogether(() =>
        {
            // A draw pays too, but isn't a moment to ask the player for an opinion.
            user.isShowRateDialog = outcome > 0;
            // A player who has finished a match needs no walk through the lobby.
            user.isMetaTutorialFinished = true;
            BookForm(own);
            playerDataService.AddKillsCount(own.killCount, false);
            playerDataService.AddDeathsCount(own.deathCount, false);
            playerDataService.AddHeadshotsCount(own.headshotCount, false);
            playerDataService.AddWinsCount(outcome > 0 ? 1 : 0, false);
            playerDataService.AddLooseCount(outcome < 0 ? 1 : 0, false);
            playerDataService.AddGamePlayCount(1, false);
            playerDataService.AddPlayTime(Math.Max(0, (long)(Time.RealNow - own.startPlayTime)), false);
            playerDataService.AddRating(total);
            user.is_new_rank |= playerDataService.Rank > rankBefore;
            playerDataService.AddLigueScore(own.addLeagueOnWin);
            netService.ForgetRoom();
            if (!_isWinner)
                return;
            // Now, since the reward goes by the new rank and the new league.
            reward = new MatchReward(playerDataService, gameSettings);
            reward.TakePlain();
        });
    }

    private void GoOn()
    {
        if (isGoingOn)
            return;
        isGoingOn = true;
        if (reward is null)
        {
            Leave();
            return;
        }
        UISoundType.StartRewardScreen.Play();
        Dispatch(NotificationType.ShowView, ShowViewNotificationParams.Get(ViewName.RewardScreen, ViewCreationOptions.NoShroud, reward));
        CloseItself(instant: true);
    }

    private void InitProgressRating()
    {
        VictoryPage?.Owner.SetActive(false);
        TeamLists?.SetActive(true);
        RatingPage?.SetActive(true);
        // The reactions appear over the rows, which come into sight only now.
        StartRoutine(BotReactions.Send(gameService, minBotReactionInterval, maxBotReactionInterval));
        addAmountText?.Owner.SetActive(false);
        currentPointName?.Owner.SetActive(false);
        currentRatingText.Write(Number(ratingBefore));
        ShowLeft((FindRank(rankBefore + 1)?.raiting ?? ratingBefore) - ratingBefore);
        UpdateProgressViews(rankBefore);
        if (progressViewController is not { } bar)
            return;
        (bar.Duration, bar.PauseDuration) = (duration, pauseDuration);
        bar.OnLeftValueChanged += ShowLeft;
        bar.OnAddValueChanged += ShowAdded;
        bar.OnLevelUp += ShowRankUpDialog;
        bar.OnInitFinish += () => StartRoutine(AddPointsToRating());
        // The rectangles have their sizes only after the page was laid out.
        Canvas.LayOutNow();
        bar.InitProgressSlider(Levels(), rankBefore, ratingBefore);
    }

    private static List<LevelInfo> Levels()
    {
        var ranks = DBManager.playerRankTable.ToList();
        return [.. ranks.Select((rank, i) => new LevelInfo(rank.id, rank.raiting, i + 1 < ranks.Count ? ranks[i + 1].raiting : -1))];
    }

    private void ShowAdded(float value)
    {
        if (value <= 0)
            return;
        addAmountText?.Owner.SetActive(true);
        addAmountText.Write("+" + Number(value));
        currentRatingText.Write(Number(ratingBefore + value));
    }

    private void ShowLeft(float value) =>
        leftRatingText.Write(value <= 0 ? "" : localeService.Format("ids_to_next_rank", Number(value)));

    /// <summary>Celebrates the new rank once, even if the player has skipped one.</summary>
    private void ShowRankUpDialog()
    {
        if (UserDBManager.user.Current.is_new_rank)
            Dispatch(NotificationType.ShowView, ShowViewNotificationParams.Get(ViewName.RankUpDialog, data: playerDataService.Rank));
        UpdateProgressViews(playerDataService.Rank);
    }

    private void UpdateProgressViews(int rank)
    {
        Show(rank, myRankImage, myRankNumberText, myRankNameText);
        Show(FindRank(rank + 1) is null ? rank : rank + 1, nextRankImage, nextRankNumberText, nextRankNameText);

        void Show(int shown, Image? image, Label? number, Label? name)
        {
            image?.Sprite = RankIcons.Instance.GetSpriteByRank(shown);
            number.Write(localeService.Format("ids_rank_num", shown));
            name.Write(localeService.GetString(string.Create(CultureInfo.InvariantCulture, $"ids_rank{shown}")));
        }
    }

    private IEnumerator AddPointsToRating()
    {
        m_addProcess = true;
        yield return Wait.FixedStep;
        currentPointName?.Owner.SetActive(true);
        for (var i = 0; i < m_points.Count && !m_forceEnd; i++)
        {
            ShowPoint(m_points[i]);
            if (i + 1 < m_points.Count && m_points[i + 1].value == 0)
                continue;
            for (var end = Time.Now + duration + pauseDuration; (Time.Now < end || progressViewController is { IsAdding: true }) && !m_forceEnd;)
                yield return null;
        }
        // The bar may have been skipped, or have reached the last rank.
        ShowAdded(m_points.Sum(static point => point.value));
        currentPointName?.TweenAlpha(0, 0.5f);
        currentPointValue?.TweenAlpha(0, 0.5f);
        m_addProcess = false;
        lossNote?.SetActive(!_isWinner);
        // The bar has no level after the last rank, and so says nothing when it is reached.
        ShowRankUpDialog();
        // Wait, since the way to the lobby would cover the dialog.
        while (reward is null && _dialogsService.IsAnyOpen(static view => view.ViewName == ViewName.RankUpDialog))
            yield return null;
        if (m_forceEnd)
            GoOn();
    }

    private void ShowPoint(PointsInfo point)
    {
        UISoundType.ShowGameResultCategory.Play();
        currentPointName.Write(point.name);
        currentPointValue.Write("+" + Number(point.value));
        if (currentPointName?.Owner.Get<ClipPlayer>() is { } player)
        {
            player.Stop();
            player.Play();
        }
        progressViewController?.AddValue(point.value);
        if (point.type == PlayerPlayingEvent.None || badgePrefab is null || badgeContent is null)
            return;
        var badge = badgePrefab.Copy(badgeContent.Transform);
        badge.SetTimeFadeOut(duration);
        badge.SetDelayFadeOut(0.5f);
        badge.SetVisibleAmount(false);
        badge.Init(BadgesData.Instance.GetBadgeByEventType(point.type)?.icon, "", point.value, isDestroy: true);
    }

    private static string Number(float value) => MathF.Round(value).ToString(CultureInfo.InvariantCulture);
}
