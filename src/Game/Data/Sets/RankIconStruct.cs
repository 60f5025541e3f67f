/*
 * Ties a rank to its icon; being a struct, its default has a null icon.
 */
using Sixfold.Engine;

namespace Sixfold.Game.Data;

public struct RankIconStruct
{
    public int rank;
    public Sprite? icon;
}
