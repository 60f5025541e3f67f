using Sixfold.Game.Core;

namespace Sixfold.Game.Services;

/// <inheritdoc cref="IStoreService"/>
[InjectionAlias(typeof(IStoreService))]
public sealed class StoreService : Service, IStoreService;
