using System.Globalization;
using Sixfold.Engine;
using Sixfold.Game.Combat;
using Sixfold.Game.Core;
using Sixfold.Game.Match;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Hud;

/// <summary>The time that is left and the points of both teams. Announces when the lead changes.</summary>
public sealed class TopCounter : CharacterMonitor
{
    public Label? _timeCounter;
    public Label? _yourTeamPoints;
    public Label? _enemyTeamPoints;

    /// <summary>Played when points change.</summary>
    public ClipPlayer? _textYourAnimation;

    /// <inheritdoc cref="_textYourAnimation"/>
    public ClipPlayer? _textEnemyAnimation;

    public bool _announcer = true;

    [Inject] private readonly ILocaleService localeService = null!;

    private UserInfoTraker? _userInfoTraker;
    private int _yourTeam, _enemyTeam = 1;
    private int _prevYourTeamPoints, _prevEnemyTeamPoints;
    private int shownSeconds = -1;
    private bool _isReady;

    /// <summary>Announces which team leads, if that has changed.</summary>
    /// <param name="newDelta">Points of the player's team.</param>
    /// <param name="newRecon">Points of the other.</param>
    public void AnnouncerSay(int newDelta, int newRecon)
    {
        var (now, before) = (newDelta.CompareTo(newRecon), _prevYourTeamPoints.CompareTo(_prevEnemyTeamPoints));
        if (!_announcer || now == before)
            return;
        var text = now switch { > 0 => "ids_gameevent_you_lead", < 0 => "ids_gameevent_enemy_lead", _ => "ids_gameevent_teams_tied" };
        NamedEvents.Execute(NamedEvents.Global, TextAnnouncer.AnnouncerSays, localeService.GetString(text), 1f);
    }

    protected override void OnAttachCharacter(SceneObject? character) => _userInfoTraker = character?.Get<UserInfoTraker>();

    protected override void PoolUpdate()
    {
        // Other modes have no teams that count points.
        if (GameModeManager.CurrentGameMode is not TeamDeathmatchGameMode mode || !(_isReady || Begin(mode)))
            return;
        ShowTime(mode.GameTimeLeft);
        var (your, enemy) = (mode.TeamPoints[_yourTeam], mode.TeamPoints[_enemyTeam]);
        // Both teams may score in one frame.
        AnnouncerSay(your, enemy);
        if (your != _prevYourTeamPoints)
        {
            Show(_yourTeamPoints, _prevYourTeamPoints = your);
            Restart(_textYourAnimation);
        }
        if (enemy != _prevEnemyTeamPoints)
        {
            Show(_enemyTeamPoints, _prevEnemyTeamPoints = enemy);
            Restart(_textEnemyAnimation);
        }
    }

    private static void Restart(ClipPlayer? animation)
    {
        animation?.Stop();
        animation?.Play();
    }

    private static void Show(Label? label, int points) => label.Write(points.ToString(CultureInfo.InvariantCulture));

    /// <returns>False while there is nothing to tell yet.</returns>
    private bool Begin(TeamDeathmatchGameMode mode)
    {
        if (mode is not { CurrentGameState: GameState.Play, IsClockRunning: true } || _userInfoTraker?.PlayerGameInfo is not { } own)
            return false;
        (_yourTeam, _enemyTeam) = (own.team, 1 - own.team);
        Show(_yourTeamPoints, _prevYourTeamPoints = mode.TeamPoints[_yourTeam]);
        Show(_enemyTeamPoints, _prevEnemyTeamPoints = mode.TeamPoints[_enemyTeam]);
        return _isReady = true;
    }

    private void ShowTime(float left)
    {
        var seconds = (int)left;
        if (seconds == shownSeconds)
            return;
        shownSeconds = seconds;
        _timeCounter.Write(string.Create(CultureInfo.InvariantCulture, $"{seconds / 60:00}:{seconds % 60:00}"));
    }
}
