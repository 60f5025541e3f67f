using Sixfold.Game.Core;

namespace Sixfold.Game.Services;

/// <summary>Sells for real money.</summary>
public interface IStoreService : IService;
