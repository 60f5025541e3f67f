using Sixfold.Engine;

namespace Sixfold.Game.Data;

/// <summary>How a currency looks.</summary>
public struct ResourceConfig
{
    public MoneyType type;

    /// <summary>A plain sign, to be coloured.</summary>
    public Sprite? icon;

    /// <summary>For where it is given to the player.</summary>
    public Sprite? picture;

    public Color color;
    public Color subColor;
}
