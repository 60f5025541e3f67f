using Sixfold.Game.Core;

namespace Sixfold.Game.Match;

/// <inheritdoc cref="IMatchLauncherService"/>
[InjectionAlias(typeof(IMatchLauncherService))]
public sealed class MatchLauncherService : Service, IMatchLauncherService;
