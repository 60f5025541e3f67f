using System.Globalization;
using Sixfold.Engine;

namespace Sixfold.Game.Ui;

/// <summary>Lies over a button while it cools down, and tells how long that still takes.</summary>
public sealed class ButtonTimer : Component
{
    public Label? _timerText;
    public Image? _timerImage;

    private Action? _callBack;
    private double _nextTime = -1;
    private float _totalTimeTimer = 1;

    /// <summary>Calls what the last timer called.</summary>
    public void StartTimer(float seconds)
    {
        Owner.SetActive(true);
        _totalTimeTimer = seconds;
        _nextTime = Time.Now + seconds;
        Show(seconds);
    }

    public void StartTimer(float seconds, Action? callBack)
    {
        _callBack = callBack;
        StartTimer(seconds);
    }

    public void ForceStop(bool withCallBack)
    {
        if (!this.Exists())
            return;
        Stop();
        if (withCallBack)
            _callBack?.Invoke();
    }

    protected override void OnFrame()
    {
        if (_nextTime < 0)
            return;
        var left = Time.Until(_nextTime);
        if (left >= 0)
        {
            Show(left);
            return;
        }
        Stop();
        _callBack?.Invoke();
    }

    private void Stop()
    {
        Owner.SetActive(false);
        (_nextTime, _totalTimeTimer) = (-1, 1);
    }

    private void Show(float left)
    {
        if (_timerImage.Exists())
            _timerImage.FillAmount = left / _totalTimeTimer;
        _timerText.Write(string.Format(CultureInfo.InvariantCulture, "{0:F1}", left));
    }
}
