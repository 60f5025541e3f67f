using Sixfold.Engine;

namespace Sixfold.Game.Data;

/// <summary>How a currency looks.</summary>
public struct ResourceConfig
{
    public MoneyType type;
    public Sprite? icon;
    public Color color;
    public Color subColor;
}
