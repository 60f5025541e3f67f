using Sixfold.Game.Core;

namespace Sixfold.Game.Data;

/// <inheritdoc cref="IPlayerDataService"/>
[InjectionAlias(typeof(IPlayerDataService))]
public sealed class PlayerDataService : Service, IPlayerDataService;
