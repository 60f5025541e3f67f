using Sixfold.Game.Core;

namespace Sixfold.Game.Data;

/// <inheritdoc cref="IDBDataService"/>
[InjectionAlias(typeof(IDBDataService))]
public sealed class DBDataService : Service, IDBDataService;
