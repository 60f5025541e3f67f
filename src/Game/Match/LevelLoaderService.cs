using Sixfold.Game.Core;

namespace Sixfold.Game.Match;

/// <inheritdoc cref="ILevelLoaderService"/>
/// <remarks>There are no levels yet.</remarks>
[InjectionAlias(typeof(ILevelLoaderService))]
public sealed class LevelLoaderService : Service, ILevelLoaderService
{
    public int LevelForLoad { get; private set; } = 1;

    public void LoadLevel(int level, bool forceLoad) => LogError("There is no level {0} yet to load.", level);
}
