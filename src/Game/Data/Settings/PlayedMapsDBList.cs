namespace Sixfold.Game.Data;

/// <summary>How far a player is on each zombie map, as his record keeps it.</summary>
public sealed class PlayedMapsDBList
{
    public List<PlayedMapDBItem> maps = [];
}
