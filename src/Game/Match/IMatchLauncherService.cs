using Sixfold.Game.Core;

namespace Sixfold.Game.Match;

/// <summary>Runs the quick match that the lobby's play button starts.</summary>
public interface IMatchLauncherService : IService
{
    /// <summary>The search ended with a match.</summary>
    event Action? OnPlayerSearchingComplete;

    event Action? OnMatchSearchingFailed;

    bool IsActiveSearching { get; }

    void StartSearchDeathMatch();

    void CancelSearching();
}
