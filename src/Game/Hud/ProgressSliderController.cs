using System.Collections;
using System.Numerics;
using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Hud;

/// <summary>A bar that shows gains as they come in, and goes on from level to level.</summary>
public sealed class ProgressSliderController : DIBehaviour
{
    /// <summary>What was there before.</summary>
    public Slider? mainSlider;

    /// <summary>The whole bar.</summary>
    public RectTransform? container;

    /// <summary>What is new. Lies in <see cref="container"/>, from its left edge on.</summary>
    public RectTransform? addProgressFill;

    private List<LevelInfo> levels = [];
    private PlaySoundNotificationParams? loadingSoundNotification;
    private int currentLevelIndex;
    private bool isAnimateAddValue, isLevelling, isSkipped, stopForAll;

    /// <summary>Points of the current level.</summary>
    private float maxValue = 1;

    /// <summary>Added in the levels before.</summary>
    private float totalAddValue;

    /// <summary>What <see cref="addProgressFill"/> grows to.</summary>
    private float newWidth;

    private float _time;

    public event Action? OnInitFinish;

    /// <summary>All that was added so far.</summary>
    public event Action<float>? OnAddValueChanged;

    /// <summary>What is missing to the next level.</summary>
    public event Action<float>? OnLeftValueChanged;

    public event Action? OnLevelUp;

    /// <summary>Seconds that an addition takes.</summary>
    [Authored] public float Duration { get; set; } = 1;

    /// <summary>Seconds after each.</summary>
    [Authored] public float PauseDuration { get; set; } = 1;

    /// <summary>An addition is still under way; another one would be ignored.</summary>
    public bool IsAdding => isAnimateAddValue && !stopForAll;

    private float FullWidth => container?.Size.X ?? 0;

    private float FillWidth => FullWidth * (mainSlider?.NormalizedValue ?? 0);

    private bool IsFull => FullWidth - 0.01f <= AddWidth + FillWidth;

    private float AddWidth
    {
        get => addProgressFill?.Size.X ?? 0;
        set => addProgressFill?.SetSize(0, value);
    }

    /// <param name="currentLevel">From 1.</param>
    public void InitProgressSlider(List<LevelInfo> all, int currentLevel, int currentRating)
    {
        ClearFills();
        (levels, _time, totalAddValue, isAnimateAddValue, stopForAll, isSkipped) = (all, 0, 0, false, false, false);
        currentLevelIndex = Math.Clamp(currentLevel - 1, 0, all.Count - 1);
        TakeLevel(currentRating);
        OnInitFinish?.Invoke();
    }

    /// <summary>Ignored while another addition runs.</summary>
    public void AddValue(float value)
    {
        if (isAnimateAddValue)
            return;
        _time = 0;
        newWidth = AddWidth + FullWidth * value / maxValue;
        isAnimateAddValue = true;
    }

    /// <summary>Stays as it is from now on.</summary>
    public void Skip() => (isSkipped, stopForAll) = (true, true);

    protected override void OnFrame()
    {
        if (!isAnimateAddValue || isLevelling || stopForAll || FullWidth <= 0)
            return;
        _time += Time.Delta;
        var progress = _time / Math.Max(Duration, 0.01f);
        var width = float.Lerp(AddWidth, newWidth, Math.Clamp(progress, 0, 1));
        PlayProgress();
        if (IsFull)
        {
            if (levels[currentLevelIndex].maxValue < 0)
                stopForAll = true;
            else
                StartRoutine(LevelUp());
            return;
        }
        AddWidth = width;
        addProgressFill?.AnchoredPosition = new Vector2(FillWidth, addProgressFill.AnchoredPosition.Y);
        OnAddValueChanged?.Invoke(totalAddValue + width / FullWidth * maxValue);
        // What fills the bar at the very end still leads to the next level.
        if (progress > 1 && !IsFull)
            (isAnimateAddValue, newWidth) = (false, 0);
        OnLeftValueChanged?.Invoke(Math.Max(0, FullWidth - width - FillWidth) / FullWidth * maxValue);
    }

    protected override void OnDestroy()
    {
        if (loadingSoundNotification is not null && App.HasInstance)
            Dispatch(NotificationType.StopUISound, UpdateSoundNotificationParams.Create(loadingSoundNotification));
        loadingSoundNotification = null;
        base.OnDestroy();
    }

    private IEnumerator LevelUp()
    {
        isLevelling = true;
        AddWidth = FullWidth - FillWidth;
        var rest = (newWidth - AddWidth) / FullWidth * maxValue;
        ClearFills();
        yield return Wait.FrameEnd;
        isLevelling = false;
        currentLevelIndex++;
        UISoundType.LevelUp.Play();
        TakeLevel(0);
        // Levels differ in length: as many points are left, not as much of the bar.
        newWidth = FullWidth * rest / maxValue;
        if (levels[currentLevelIndex].maxValue >= 0)
            OnLevelUp?.Invoke();
    }

    /// <summary>The last level has no end: its bar is full and rests.</summary>
    private void TakeLevel(int rating)
    {
        var level = levels[currentLevelIndex];
        var isLast = level.maxValue < 0;
        var (min, max) = isLast ? (0, 1) : (level.minValue, level.maxValue);
        maxValue = Math.Max(1, max - min);
        if (mainSlider is null)
            return;
        (mainSlider.Min, mainSlider.Max) = (min, max);
        mainSlider.SetWithoutEvent(isLast ? max : Math.Max(min, rating));
        stopForAll |= isLast;
    }

    private void ClearFills()
    {
        mainSlider?.SetWithoutEvent(0);
        if (FullWidth > 0)
            totalAddValue += AddWidth / FullWidth * maxValue;
        AddWidth = 0;
    }

    /// <summary>Sounds the faster, the more is still to come.</summary>
    private void PlayProgress()
    {
        if (isSkipped)
            return;
        if (loadingSoundNotification is null)
        {
            loadingSoundNotification = PlaySoundNotificationParams.Create(UISoundType.RaitingProgress);
            Dispatch(NotificationType.PlayUISound, loadingSoundNotification);
        }
        Dispatch(NotificationType.UpdateUISound, UpdateSoundNotificationParams.CreateSpeedNotification(loadingSoundNotification, newWidth - AddWidth));
    }
}
