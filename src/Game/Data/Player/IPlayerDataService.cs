using Sixfold.Game.Core;

namespace Sixfold.Game.Data;

/// <summary>The player's money, items, progress and friends.</summary>
public interface IPlayerDataService : IService;
