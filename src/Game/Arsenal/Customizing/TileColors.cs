using Sixfold.Engine;

namespace Sixfold.Game.Arsenal;

/// <summary>What a tile says about its thing.</summary>
internal static class TileColors
{
    public static readonly Color Plain = Color.Parse("#F2F5FA"), Worn = Color.Parse("#3CCB7F");
}
