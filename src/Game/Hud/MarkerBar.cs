using Sixfold.Engine;

namespace Sixfold.Game.Hud;

/// <summary>A bar of an <see cref="UserInfoMarker"/>, with a second one behind it that follows late.</summary>
public sealed class MarkerBar : Component
{
    /// <summary>How fast the second bar follows, a second.</summary>
    private const float Lag = 3;

    public Image? bar;
    public Image? followBar;
    public Color TeamateColor;
    public Color EnemiesColor;

    /// <param name="value">Points left.</param>
    /// <param name="most">Points when full.</param>
    /// <param name="isFriend">Chooses the colour.</param>
    /// <param name="isNew">It showed another character before.</param>
    public void Show(float value, float most, bool isFriend, bool isNew)
    {
        if (bar is null || followBar is null)
            return;
        bar.Color = isFriend ? TeamateColor : EnemiesColor;
        bar.FillAmount = most > 0 ? value / most : 0;
        followBar.FillAmount = isNew || followBar.FillAmount < bar.FillAmount
            ? bar.FillAmount
            : float.Lerp(followBar.FillAmount, bar.FillAmount, Math.Min(1, Lag * Time.Delta));
    }
}
