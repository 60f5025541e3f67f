using Sixfold.Game.Core;

namespace Sixfold.Game.Data;

/// <summary>The options of this device and the volumes.</summary>
public interface IGameOptionsService : IService;
