using Sixfold.Game.Core;

namespace Sixfold.Game.Data;

/// <inheritdoc cref="IDBDataService"/>
/// <remarks>Only for whoever builds on the game, which itself uses <c>DBManager</c>.</remarks>
[InjectionAlias(typeof(IDBDataService))]
public sealed class DBDataService : Service, IDBDataService;
