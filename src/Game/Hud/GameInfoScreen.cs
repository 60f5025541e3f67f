using System.Globalization;
using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Match;
using Sixfold.Game.Parties;
using Sixfold.Game.Players;
using Sixfold.Game.Social;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Hud;

/// <summary>The standings, the menu and the result of a match.</summary>
public sealed partial class GameInfoScreen : MatchInfoScreen
{
    /// <summary>A row of the standings.</summary>
    public PlayerResultField? PrefabField;

    public SceneObject? YourTeamContent;
    public SceneObject? EnemyTeamContent;
    public Label? YourTeamResult;
    public Label? EnemyTeamResult;

    /// <summary>Both teams with their points, for the standings and the result.</summary>
    public SceneObject? Tables;

    public SceneObject? PauseContent;
    public SceneObject? GameResultContent;
    public SceneObject? MatchStatsContent;

    /// <summary>On the button that leaves the match.</summary>
    public LocalizedItem? quitText;

    [Inject] private readonly ILocaleService localeService = null!;
    [Inject] private readonly IPlayerDataService playerDataService = null!;
    [Inject] private readonly IPartyService parties = null!;
    [Inject] private readonly INetService netService = null!;
    [Inject] private readonly IMatchLauncherService matchLauncherService = null!;
    [Inject] private readonly GameSettings gameSettings = null!;
    [Inject] private readonly IGameService gameService = null!;
    [Inject] private readonly IVoiceService voiceService = null!;

    private TypeOpen _type;
    private int team;
    private int[]? shownPoints;

    private static int OwnId => Network.Client.LocalPlayer.ActorNumber;

    public override void InitWithData(object? data)
    {
        if (data is not OpenGameInfoScreenParams { MatchData: TeamDeathMatchModeResult match } open)
            return;
        _type = open.Type;
        team = Network.Client.LocalPlayer.Team is 1 ? 1 : 0;
        // First of all: whatever fails on the page then costs the player nothing.
        if (_type == TypeOpen.FinalResult)
            BookResult(match, match.TeamPoints[team], match.TeamPoints[1 - team]);
        WritePoints(match.TeamPoints);
        // Among equals the player is first, as in the praise before the result, and the others stand in the same order for everybody.
        foreach (var player in match.PlayersInfos.OrderByDescending(static info => (info.killCount, info.Score, info.id == OwnId)).ThenBy(static info => info.id))
            AddRow(player, player.team == team);
        PauseContent?.SetActive(_type == TypeOpen.Pause);
        // Leaving in the middle of a match also means leaving the party.
        if (quitText is not null && parties.Current is { MembersCount: > 1 })
        {
            quitText.stringId = "ids_pause_quit_party";
            quitText.ApplyLocalizedString();
        }
        MatchStatsContent?.SetActive(_type == TypeOpen.MatchStats);
        GameResultContent?.SetActive(_type == TypeOpen.FinalResult);
        Tables?.SetActive(_type != TypeOpen.Pause);
        if (_type == TypeOpen.MatchStats)
            World.Find<GameScreen>()?.IsCovered = true;
        if (_type == TypeOpen.FinalResult)
            ShowResult(match, match.TeamPoints[team], match.TeamPoints[1 - team]);
        else // It takes the place of whatever was open over the fight.
            Subscribe(NotificationType.OnGameResult, (_, _) => CloseItself(instant: true));
    }

    public void OnResumeButtonClick() => CloseItself(instant: true);

    public void OnQuitButtonClick()
    {
        UISoundType.DefaultButtonClick.Play();
        // Book the player's form now, even when the match is left early: after too strong opponents the next ones should be weaker.
        if (gameService.gameMode?.GetOwnerPlayer() is { } own)
            BookForm(own);
        Dispatch(NotificationType.CloseView, CloseViewNotificationParams.Get(ViewName.GameScreen, instant: true));
        parties.Current?.EndGame(disconnect: false, forcedExit: true);
        // The player has had enough, so no other search begins by itself.
        matchLauncherService.CancelSearching();
        Leave();
        voiceService.Disconnect();
    }

    protected override void OnFrame()
    {
        if (_type == TypeOpen.MatchStats && gameService.gameMode is { } mode)
            WritePoints(mode.TeamPoints);
        // Opened by a key it goes with the key, opened by a finger with the finger.
        if (_type == TypeOpen.MatchStats && !Input.IsHeld(Key.Tab) && Input.Fingers.Count == 0)
            CloseItself(instant: true);
    }

    protected override void OnDestroy()
    {
        if (_type == TypeOpen.MatchStats)
            World.Find<GameScreen>()?.IsCovered = false;
        base.OnDestroy();
    }

    /// <summary>The rows below go on with the match, and so do these.</summary>
    private void WritePoints(int[] points)
    {
        // A change comes as a new array.
        if (points == shownPoints)
            return;
        shownPoints = points;
        YourTeamResult.Write(points[team].ToString(CultureInfo.InvariantCulture));
        EnemyTeamResult.Write(points[1 - team].ToString(CultureInfo.InvariantCulture));
    }

    private void AddRow(PlayerGameInfo player, bool isOwnTeam)
    {
        if (PrefabField is null || (isOwnTeam ? YourTeamContent : EnemyTeamContent) is not { } table)
            return;
        var row = PrefabField.Copy(table.Transform);
        row.Owner.Name = string.Create(CultureInfo.InvariantCulture, $"Row{player.id}");
        // The standings close with the key or finger that holds them open, so nothing in them can be clicked.
        row.Init(player, canBeAnswered: _type != TypeOpen.MatchStats);
        row.SetActiveMineView(player.id == OwnId);
    }

    /// <summary>
    /// Updates the player's form. A player who left the match and came back has booked the first fights already, and a bot has fought those in
    /// between; neither count again.
    /// </summary>
    private static void BookForm(PlayerGameInfo own)
    {
        var user = UserDBManager.user.Current;
        user.form = PlayerForm.After(user.form, own.killCount - own.Before.Kills, own.deathCount - own.Before.Deaths);
        user.Save();
    }

    private void Leave()
    {
        if (canvasGroup is not null)
            canvasGroup.Interactable = false;
        netService.LeaveRoom();
    }
}
