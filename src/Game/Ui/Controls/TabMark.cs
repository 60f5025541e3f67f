using System.Numerics;
using Sixfold.Engine;

namespace Sixfold.Game.Ui;

/// <summary>
/// Lies on the chosen tab of a bar and slides to the next one. It stays on its tab also when the layout moves that later, as on the first
/// picture of a slow machine and in a window that changes its size.
/// </summary>
public sealed class TabMark : Component
{
    private RectTransform? tab;
    private Vector3 from;
    private float seconds, passed;

    /// <param name="mark">What lies on the tab; null does nothing.</param>
    /// <param name="tab">The tab's button.</param>
    /// <param name="seconds">Of the way there.</param>
    public static void Move(Image? mark, Component tab, float seconds)
    {
        if (!mark.Exists())
            return;
        // It hides until a tab is chosen.
        mark.Owner.SetActive(true);
        var mover = mark.Get<TabMark>() ?? mark.Owner.Add<TabMark>();
        (mover.tab, mover.from, mover.seconds, mover.passed) = ((RectTransform)tab.Transform, mark.Transform.Position, seconds, 0);
        mover.Lie();
    }

    protected override void OnLateFrame()
    {
        passed += World.Clock.Delta;
        Lie();
    }

    private void Lie()
    {
        if (!tab.Exists())
            return;
        var rect = (RectTransform)Transform;
        var place = passed < seconds ? Vector3.Lerp(from, tab.Position, Ease.OutCubic.At(passed / seconds)) : tab.Position;
        if (rect.Size != tab.Size)
            rect.SetSize(tab.Size);
        if (rect.Position != place)
            rect.Position = place;
    }
}
