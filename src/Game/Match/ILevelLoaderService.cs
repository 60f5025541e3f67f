using Sixfold.Game.Core;

namespace Sixfold.Game.Match;

/// <summary>Brings a level in and the player back.</summary>
public interface ILevelLoaderService : IService;
