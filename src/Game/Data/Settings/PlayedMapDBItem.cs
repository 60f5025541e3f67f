namespace Sixfold.Game.Data;

public sealed class PlayedMapDBItem
{
    public int mapID;

    /// <summary>Levels completed.</summary>
    public int playCount;
}
