using System.Globalization;
using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Lobby;
using Sixfold.Game.Match;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Hud;

/// <summary>The standings of a match: with its menu, while a key is held, and at its end with what it brought the player.</summary>
public sealed class GameInfoScreen : BaseViewController
{
    /// <summary>What <see cref="GameSettings.Sensitivity"/> is multiplied with to be read.</summary>
    private const float SensitivityShown = 5;

    public SceneObject? PrefabField;
    public SceneObject? PrefabPoint;
    public SceneObject? YourTeamContent;
    public SceneObject? EnemyTeamContent;
    public Label? YourTeamResult;
    public Label? EnemyTeamResult;
    public SceneObject? VictoryLabel;
    public SceneObject? DefeatLabel;
    public SceneObject? DrawLabel;
    public SceneObject? PauseContent;
    public SceneObject? GameResultContent;
    public SceneObject? MatchStatsContent;
    public SceneObject? pointsContent;
    public Image? myRankImage;
    public Label? currentRatingText;
    public Label? addAmountText;
    public Label? titleText;
    public Slider? sensitivitySlider;
    public Label? sensitivityText;

    [Inject] private readonly ILocaleService localeService = null!;
    [Inject] private readonly IPlayerDataService playerDataService = null!;
    [Inject] private readonly INetService netService = null!;

    private List<PointsInfo> m_points = [];
    private PlayerGameInfo? own;
    private TypeOpen _type;
    private bool _isWinner;
    private bool isLeaving;

    public enum TypeOpen
    {
        Pause = 0,
        MatchStats = 1,
        FinalResult = 2,
    }

    public override void InitWithData(object? data)
    {
        if (data is not OpenGameInfoScreenParams { MatchData: TeamDeathMatchModeResult match } opened)
            return;
        App.Inject(this);
        _type = opened.Type;
        own = match.PlayersInfos.FirstOrDefault(info => info.id == Network.Client.LocalPlayer.ActorNumber);
        ShowTeams(match, own?.team ?? 0);
        PauseContent!.SetActive(_type == TypeOpen.Pause);
        MatchStatsContent!.SetActive(_type != TypeOpen.FinalResult);
        GameResultContent!.SetActive(_type == TypeOpen.FinalResult);
        if (_type == TypeOpen.FinalResult)
            ShowResult(match, own?.team ?? 0);
        else
            ShowSensitivity();
    }

    public void OnContinueButtonClick()
    {
        if (isLeaving)
            return;
        isLeaving = true;
        PlaySound(UISoundType.DefaultButtonClick);
        playerDataService.AddRating(m_points.Sum(point => point.value));
        if (!_isWinner)
        {
            Leave();
            return;
        }
        PlaySound(UISoundType.StartRewardScreen);
        Dispatch(NotificationType.ShowView, ShowViewNotificationParams.Get(ViewName.RewardScreen, ViewCreationOptions.NoShroud));
        CloseItself(instant: true);
    }

    public void OnResumeButtonClick() => CloseItself(instant: true);

    public void OnQuitButtonClick()
    {
        if (isLeaving)
            return;
        isLeaving = true;
        Dispatch(NotificationType.CloseView, CloseViewNotificationParams.Get(ViewName.GameScreen, false));
        playerDataService.CurrentTeamLobby?.EndGame(disconnect: false, forcedExit: true);
        Leave();
    }

    public void OnSensitivityChanged(float value)
    {
        GameSettings.Instance.Sensitivity = value;
        sensitivityText!.Text = (value * SensitivityShown).ToString("0.0", CultureInfo.InvariantCulture);
        Dispatch(NotificationType.OnGameSensitivityChanged, new NotificationParams(value));
    }

    protected override void OnFrame()
    {
        if (_type == TypeOpen.MatchStats && !isLeaving && !Input.IsHeld(Key.Tab) && !Input.IsHeld(MouseButton.Left))
        {
            isLeaving = true;
            CloseItself(instant: true);
        }
    }

    private static string Write(int number) => number.ToString(CultureInfo.InvariantCulture);

    private void ShowTeams(TeamDeathMatchModeResult match, int team)
    {
        YourTeamResult!.Text = Write(match.TeamPoints[team]);
        EnemyTeamResult!.Text = Write(match.TeamPoints[1 - team]);
        foreach (var info in match.PlayersInfos.OrderByDescending(info => info.killCount))
        {
            var row = PrefabField!.Copy((info.team == team ? YourTeamContent : EnemyTeamContent)!.Transform).Get<PlayerResultField>()!;
            row.Init(info);
            row.SetActiveMineView(info == own);
        }
    }

    private void ShowResult(TeamDeathMatchModeResult match, int team)
    {
        var difference = match.TeamPoints[team].CompareTo(match.TeamPoints[1 - team]);
        _isWinner = difference >= 0;
        VictoryLabel!.SetActive(difference > 0);
        DefeatLabel!.SetActive(difference < 0);
        DrawLabel!.SetActive(difference == 0);
        Dispatch(NotificationType.StartUIMusic, PlayMusicNotificationParams.Create(_isWinner ? UIMusicType.WinMusic : UIMusicType.LoseMusic));
        Dispatch(NotificationType.OnGameResult, new NotificationParams(_isWinner));
        MainMenu.matchWasFinished = true;
        LobbyTipsWidget.showTips = true;
        if (own is null)
            return;

        var rank = DBManager.playerRankTable.GetRecordById<PlayerRankRecord>(playerDataService.Rank) ?? new PlayerRankRecord();
        m_points = MatchRating.GetPoints(own, match.PlayersInfos.Max(info => info.killCount), _isWinner, rank, localeService);
        titleText!.Text = own.BattleTitle ?? "";
        myRankImage!.Sprite = RankIcons.Instance.GetSpriteByRank(playerDataService.Rank);
        currentRatingText!.Text = Write(playerDataService.Rating);
        addAmountText!.Text = $"+{Write(m_points.Sum(point => point.value))}";
        foreach (var point in m_points)
        {
            var labels = PrefabPoint!.Copy(pointsContent!.Transform).GetAllInChildren<Label>();
            (labels[0].Text, labels[1].Text) = (point.name, $"+{Write(point.value)}");
        }
        CountMatch(own, difference);
    }

    private void CountMatch(PlayerGameInfo info, int difference)
    {
        playerDataService.AddKillsCount(info.killCount, false);
        playerDataService.AddDeathsCount(info.deathCount, false);
        playerDataService.AddHeadshotsCount(info.headshotCount, false);
        if (difference > 0)
            playerDataService.AddWinsCount(1, false);
        else if (difference < 0)
            playerDataService.AddLooseCount(1, false);
        playerDataService.AddGamePlayCount(1, false);
        // Whoever came back to the match has a record that another client made: its time isn't this one's.
        playerDataService.AddPlayTime((long)Math.Clamp(Time.RealNow - info.startPlayTime, 0, GameSettings.Instance.GamePlayDuration), false);
        UserDBManager.user.Current.isShowRateDialog |= _isWinner;
        UserDBManager.user.Current.Save();
    }

    private void ShowSensitivity()
    {
        var value = GameSettings.Instance.Sensitivity;
        sensitivitySlider!.SetWithoutEvent(value < sensitivitySlider.Min || value > sensitivitySlider.Max ? sensitivitySlider.Min : value);
        sensitivityText!.Text = (value * SensitivityShown).ToString("0.0", CultureInfo.InvariantCulture);
    }

    /// <summary>The lobby follows.</summary>
    private void Leave()
    {
        CanvasGroup!.Interactable = false;
        netService.LeaveRoom();
    }

    private void PlaySound(UISoundType sound) => Dispatch(NotificationType.PlayUISound, PlaySoundNotificationParams.Create(sound));
}
