using Sixfold.Engine;

namespace Sixfold.Game.Data;

public sealed class EmoticonData
{
    /// <summary>Unique over all rarities.</summary>
    public int id;

    public Sprite? icon;
}
