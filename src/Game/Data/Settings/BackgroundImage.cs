using Sixfold.Engine;

namespace Sixfold.Game.Data;

/// <summary>A theme of the menu's background.</summary>
public struct BackgroundImage
{
    public BackgroundDesign type;
    public Sprite? sprite;
    public Color highlightColor;
    public Color midColor;
    public Color shadowColor;
}
