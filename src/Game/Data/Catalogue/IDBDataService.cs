using Sixfold.Game.Core;

namespace Sixfold.Game.Data;

/// <summary>Answers questions about the catalogue.</summary>
public interface IDBDataService : IService;
