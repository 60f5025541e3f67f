using Sixfold.Engine;
using Sixfold.Game.Core;

namespace Sixfold.Game.Match;

/// <inheritdoc cref="IMatchLauncherService"/>
/// <remarks>Finds no matches yet: each search fails in a later frame.</remarks>
[InjectionAlias(typeof(IMatchLauncherService))]
public sealed class MatchLauncherService : Service, IMatchLauncherService
{
    private Routine? search;

    public event Action? OnPlayerSearchingComplete { add { } remove { } }

    public event Action? OnMatchSearchingFailed;

    public bool IsActiveSearching => search is { IsRunning: true };

    public void StartSearchDeathMatch()
    {
        CancelSearching();
        search = Scheduler.After(0, () =>
        {
            search = null;
            LogError("There are no matches yet to search for.");
            OnMatchSearchingFailed?.Invoke();
        });
    }

    public void CancelSearching() => search?.Stop();
}
