using Sixfold.Game.Core;

namespace Sixfold.Game.Data;

/// <summary>The player backend: login, profile copy, statistics, friends and links.</summary>
public interface IPlayFabService : IService;
