using Sixfold.Game.Core;

namespace Sixfold.Game.Match;

/// <summary>Knows the match under way.</summary>
public interface IGameService : IService;
