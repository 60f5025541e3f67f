using Sixfold.Game.Core;

namespace Sixfold.Game.Ui;

/// <summary>Turns the pages of the carousel on its object by itself.</summary>
public sealed class ScrollPageSlideshow : DIBehaviour
{
    /// <summary>Seconds.</summary>
    public float changeSlideTime = 5;

    /// <summary>Turns round at the ends instead of starting anew.</summary>
    public bool pingPong = true;

    private ScrollPageController? controller;
    private bool isStart;
    private float currentTime;

    public void StartShow() => (isStart, currentTime) = (true, changeSlideTime);

    protected override void OnFirstFrame()
    {
        controller = Get<ScrollPageController>();
        StartShow();
    }

    protected override void OnFrame()
    {
        if (!isStart)
            return;
        currentTime -= World.Clock.Delta;
        if (currentTime > 0)
            return;
        controller?.GoToNextPage(pingPong);
        currentTime = changeSlideTime;
    }
}
