using Sixfold.Game.Core;

namespace Sixfold.Game.Data;

/// <inheritdoc cref="IPlayFabService"/>
[InjectionAlias(typeof(IPlayFabService))]
public sealed class PlayFabService : Service, IPlayFabService;
