using Sixfold.Game.Core;

namespace Sixfold.Game.Match;

/// <inheritdoc cref="ILevelLoaderService"/>
[InjectionAlias(typeof(ILevelLoaderService))]
public sealed class LevelLoaderService : Service, ILevelLoaderService;
