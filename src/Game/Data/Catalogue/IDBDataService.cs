using Sixfold.Game.Core;

namespace Sixfold.Game.Data;

/// <summary>The catalogue's place in the order of the services. Its tables are those of <see cref="DBManager"/>.</summary>
public interface IDBDataService : IService;
