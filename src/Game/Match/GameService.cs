using Sixfold.Game.Core;

namespace Sixfold.Game.Match;

/// <inheritdoc cref="IGameService"/>
[InjectionAlias(typeof(IGameService))]
public sealed class GameService : Service, IGameService
{
    public BaseGameMode? gameMode { get; set; }
}
