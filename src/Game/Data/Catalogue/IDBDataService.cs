using Sixfold.Game.Core;

namespace Sixfold.Game.Data;

/// <summary>
/// The catalogue's place in the order of the services. Its tables are those of <see cref="DBManager"/>.
/// Only for whoever builds on the game, which itself uses <c>DBManager</c>.
/// </summary>
public interface IDBDataService : IService;
