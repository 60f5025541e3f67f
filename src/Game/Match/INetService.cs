using Sixfold.Game.Core;

namespace Sixfold.Game.Match;

/// <summary>Searches for matches and holds the connection to the rooms.</summary>
public interface INetService : IService;
