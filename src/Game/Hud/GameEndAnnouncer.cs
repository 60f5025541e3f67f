using System.Globalization;
using System.Numerics;
using Sixfold.Engine;
using Sixfold.Game.Combat;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Match;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Hud;

/// <summary>Tells at certain moments how much time is left: as a line first, near the end as a large number.</summary>
public sealed class GameEndAnnouncer : CharacterMonitor
{
    private const float MostForNumber = 30;

    /// <summary>Of the large number.</summary>
    public CanvasGroup? _content;

    public Label? _timeToEnd;
    public Color _textAnnouncerColor = Color.White;

    /// <summary>Seconds before the end, rising. Used up from its end.</summary>
    public List<float> _interestedTimes = [];

    /// <summary>Takes the place of the level's music when the last half minute begins.</summary>
    public AudioClip? lastMusic;

    [Inject] private readonly ILocaleService localeService = null!;
    [Inject] private readonly IMusicService musicService = null!;

    private float _currentInterestedTime = -1;
    private bool isReady;

    public void Fade(float value) => _content?.Alpha = value;

    protected override void OnAttachCharacter(SceneObject? character)
    {
        Fade(0);
        if (UserDBManager.WasInited && !UserDBManager.user.Current.isBattleTutorialFinished)
            Owner.SetActive(false);
    }

    protected override void PoolUpdate()
    {
        if (GameModeManager.CurrentGameMode is not { CurrentGameState: GameState.Play, IsClockRunning: true, GameTimeLeft: > 0 and var left })
            return;
        if (!isReady)
            Begin(left);
        if (_currentInterestedTime <= 0 || left >= _currentInterestedTime + 1)
            return;
        if (_currentInterestedTime > MostForNumber)
            SayTime(_currentInterestedTime);
        else
            ShowNumber(_currentInterestedTime);
        if (GameSoundsData.Instance.GameEndAnnouncer is { } sound)
            AudioManager.PlayHere(sound);
        if (_currentInterestedTime == MostForNumber)
            musicService.PlayMusic(0, lastMusic, 1, loopCount: 1, fadeInTime: 1, fadeOutTime: 1, transitionTime: 1);
        _currentInterestedTime = TakeNext();
    }

    /// <summary>A player who joins late hears only the announcements still to come.</summary>
    private void Begin(float left)
    {
        isReady = true;
        do
            _currentInterestedTime = TakeNext();
        while (_currentInterestedTime > left);
    }

    /// <returns>-1 when there is none.</returns>
    private float TakeNext()
    {
        if (_interestedTimes.Count == 0)
            return -1;
        var next = _interestedTimes[^1];
        _interestedTimes.RemoveAt(_interestedTimes.Count - 1);
        return next;
    }

    private void SayTime(float left)
    {
        var (minutes, seconds) = ((int)left / 60, (int)left % 60);
        var duration = minutes > 0 ? localeService.Format(minutes == 1 ? "ids_minute" : "ids_minutes", minutes) + " " : "";
        if (seconds > 0)
            duration += localeService.Format("ids_seconds", seconds);
        var line = $"<color={_textAnnouncerColor.ToString()[..7]}>{localeService.Format("ids_gameevent_time_left", duration)}";
        NamedEvents.Execute(NamedEvents.Global, TextAnnouncer.AnnouncerSays, line, 2.5f);
    }

    private void ShowNumber(float left)
    {
        _timeToEnd.Write(left.ToString(CultureInfo.InvariantCulture));
        Tween.Stop(this);
        Transform.LocalScale = new Vector3(2);
        Fade(0);
        Transform.TweenScale(1, 0.5f, Ease.OutBack);
        Tween.Value(this, 0, 1, 0.5f, Fade, Ease.OutBack);
        Tween.Value(this, 1, 0, 0.7f, Fade, Ease.InCubic, delay: 0.5f);
    }
}
