using Sixfold.Game.Core;

namespace Sixfold.Game.Match;

/// <summary>Knows the match under way.</summary>
public interface IGameService : IService
{
    /// <summary>The rules of the running match, which enter themselves; null outside a level.</summary>
    BaseGameMode? gameMode { get; set; }
}
