using System.Numerics;
using Sixfold.Engine;
using Sixfold.Game.Core;

namespace Sixfold.Game.Hud;

/// <summary>Turns the screen into that of a film: black bars slide in above and below.</summary>
public sealed class CinematicWindow : DIBehaviour
{
    public SceneObject? _bottomBlackOut;
    public SceneObject? _topBlackOut;

    /// <summary>Seconds.</summary>
    public float _timeOpenClose = 0.3f;

    [Inject] private readonly IDelayedCallService _delayedCallService = null!;

    private float _startPosBottom, _startPosTop;

    public void Open() => Slide(0, 0);

    /// <param name="callback">Called once the bars are gone.</param>
    public void Close(Action? callback)
    {
        if (callback is not null)
            _delayedCallService.DelayedCall(_timeOpenClose, callback);
        Slide(_startPosBottom, _startPosTop);
    }

    protected override void OnAppInitialized()
    {
        base.OnAppInitialized();
        (_startPosBottom, _startPosTop) = (PlaceOf(_bottomBlackOut), PlaceOf(_topBlackOut));
    }

    private static float PlaceOf(SceneObject? bar) => bar?.Transform is RectTransform rect ? rect.AnchoredPosition.Y : 0;

    private void Slide(float bottom, float top)
    {
        Slide(_bottomBlackOut, bottom);
        Slide(_topBlackOut, top);
    }

    private void Slide(SceneObject? bar, float y)
    {
        if (bar?.Transform is not RectTransform rect)
            return;
        Tween.Stop(rect);
        rect.TweenAnchoredPosition(new Vector2(rect.AnchoredPosition.X, y), _timeOpenClose);
    }
}
