using System.Collections.ObjectModel;
using R3;
using Sixfold.Game.Core;

namespace Sixfold.Game.Match;

/// <summary>
/// Runs the quick match that the lobby's play button starts: a search for a team deathmatch with a countdown, at whose end the
/// match begins with whoever is there.
/// </summary>
public interface IMatchLauncherService : IService
{
    /// <summary>The match begins. The search can still fail afterwards, until the level loads.</summary>
    event Action? OnPlayerSearchingComplete;

    event Action? OnMatchSearchingFailed;

    /// <summary>The player is in a room, whose name is also that of its chat channel.</summary>
    event Action? OnJoinRoom;

    /// <summary>Seconds left of the countdown.</summary>
    ReadOnlyReactiveProperty<int> CurrentTimeout { get; }

    /// <summary>Who is to be shown as found so far, at most a match's players; empty while there is no search.</summary>
    ReadOnlyObservableCollection<MatchLauncherService.SimplePlayer> PlayersInRoom { get; }

    bool IsActiveSearching { get; }

    /// <summary>The last match was a quick one, and the player has cancelled none since.</summary>
    bool IsMatchStartedFromSearch { get; }

    /// <summary>A made-up player for a bot of the match to become: first those that the search showed, in their order.</summary>
    MatchLauncherService.SimplePlayer PopBotInfo();

    void StartSearchDeathMatch();

    /// <summary>The player called the search off: no further one begins by itself.</summary>
    void CancelSearching();

    /// <summary>The player goes into a match that he or his party has chosen, after which no search is to begin by itself.</summary>
    void ForgetQuickMatch();

    /// <summary>Ends the search, but another may still begin by itself.</summary>
    void InterruptSearching();

    /// <summary>Raises <see cref="OnJoinRoom"/> again, for a listener that has missed it.</summary>
    void LobbyPanelInit();
}
