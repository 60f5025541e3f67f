using Sixfold.Engine;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Arsenal;

/// <summary>Closes a panel of a view when the player taps beside it, unless the tap was meant for something that lies over the view.</summary>
internal sealed class TapsBeside(RectTransform panel, Action close)
{
    private bool isHeard;

    public bool IsHeard
    {
        get => isHeard;
        set
        {
            if (value == isHeard)
                return;
            isHeard = value;
            var input = panel.World.Module<InputModule>();
            if (value)
                input.FingerTap += FingerTap;
            else
                input.FingerTap -= FingerTap;
        }
    }

    private void FingerTap(Finger finger)
    {
        if (panel.ContainsScreenPoint(finger.Position))
            return;
        var view = panel.Owner.GetInParents<BaseViewController>();
        if (panel.World.Module<PointerModule>().Pick(finger.Position) is not { } top || (view is not null && top.Transform.IsBelow(view.Transform)))
            close();
    }
}
