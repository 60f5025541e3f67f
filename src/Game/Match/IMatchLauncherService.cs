using Sixfold.Game.Core;

namespace Sixfold.Game.Match;

/// <summary>Brings a party into a match together.</summary>
public interface IMatchLauncherService : IService;
