using Sixfold.Game.Data;

namespace Sixfold.Game.Tools;

/// <summary>Values that can be changed while the game runs.</summary>
public sealed class DebugOptions
{
    private int crosshairAccelerationThreshold;

    public int CrosshairThreshold
    {
        get => crosshairAccelerationThreshold;
        set
        {
            crosshairAccelerationThreshold = Math.Max(value, 0);
            GameSettings.Instance.crosshairAccelerationThreshold = crosshairAccelerationThreshold;
        }
    }

    /// <summary>What opens shows the values as they are now.</summary>
    public void OnPanelVisibilityChanged(bool isVisible)
    {
        if (isVisible)
            crosshairAccelerationThreshold = GameSettings.Instance.crosshairAccelerationThreshold;
    }
}
