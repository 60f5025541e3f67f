using Sixfold.Engine;

namespace Sixfold.Game.Arsenal;

internal static class PanelTaps
{
    /// <summary>The tap met nothing, or what belongs to the same view; not an alert or another dialog over it.</summary>
    public static bool IsBeside(Transform panel, Finger finger) =>
        World.Current.Module<PointerModule>().Pick(finger.Position) is not { } top || (panel.Parent is { } view && top.Transform.IsBelow(view));
}
