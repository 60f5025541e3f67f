using Sixfold.Engine;

namespace Sixfold.Game.Data;

/// <summary>The levels of a zombie map, in the order in which they are played.</summary>
public sealed class GrindMapSettings : DataAsset
{
    [Authored] private GrindMapLevel[] levels = [];

    public int MapLevelsCount => levels.Length;

    public GrindMapLevel GetLevelInfo(int levelId) => levels[levelId];
}
