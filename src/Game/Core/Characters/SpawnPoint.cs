using Sixfold.Engine;

namespace Sixfold.Game.Core;

/// <summary>A place where characters of one group come into the level.</summary>
public sealed class SpawnPoint : Component
{
    /// <summary>0 and 1 are the teams, higher ones zombie waves.</summary>
    public int Grouping;
}
