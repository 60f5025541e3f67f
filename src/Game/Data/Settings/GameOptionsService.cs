using Sixfold.Game.Core;

namespace Sixfold.Game.Data;

/// <inheritdoc cref="IGameOptionsService"/>
[InjectionAlias(typeof(IGameOptionsService))]
public sealed class GameOptionsService : Service, IGameOptionsService;
