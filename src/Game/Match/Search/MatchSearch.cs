using System.Collections;
using Sixfold.Engine;

namespace Sixfold.Game.Match;

/// <summary>One search for a match: what it looks for, how far it is, and the waits that must end with it.</summary>
/// <param name="owner">Runs the waits.</param>
internal sealed class MatchSearch(Component owner, GameModes mode, int level, Action<int>? levelHandler)
{
    private Action<int>? levelHandler = levelHandler;
    private Routine? joining;
    private Routine? patience;
    private Routine? starting;

    public GameModes Mode => mode;

    public int Level => level;

    /// <summary>Blank for any room.</summary>
    public string RoomName { get; init; } = "";

    /// <summary>Backend id of the friend whom the player follows into the room; blank for nobody.</summary>
    public string Friend { get; init; } = "";

    /// <summary>Of the server; blank for the one that answers first.</summary>
    public string Region { get; init; } = "";

    public bool IsPartyRoom { get; init; }

    public bool IsPrivate { get; init; }

    /// <summary>Leads among players whom nobody has chosen.</summary>
    public bool IsForStrangers => RoomName.Length == 0 && !IsPartyRoom;

    /// <summary>Played alone, inside this program.</summary>
    public bool IsOffline { get; set; }

    /// <summary>Maps that the player chose himself; a room on one of them is better than any other.</summary>
    public IReadOnlyList<int> ChosenMaps { get; init; } = [];

    /// <summary>What to ask the server for, one after the other. When nothing is left, the search opens a room of its own.</summary>
    public Queue<string> Filters { get; } = [];

    /// <summary>Token of the match that the player dropped out of, and looks for first; blank for none.</summary>
    public string LastRoom { get; set; } = "";

    /// <summary>
    /// The search asks for that match alone, since a player with a party isn't sent among strangers. If it is gone, the search opens the
    /// party's own room, or ends.
    /// </summary>
    public bool IsForLastRoom { get; set; }

    /// <inheritdoc cref="INetService.IsBack"/>
    public bool IsBack { get; set; }

    /// <inheritdoc cref="INetService.IsUndisturbed"/>
    public bool IsUndisturbed { get; set; }

    /// <summary>Nobody else is waited for: the match starts with the players who are in the room.</summary>
    public bool IsWaitingComplete { get; set; }

    /// <summary>The level loads. From here on the match takes over from the search.</summary>
    public bool IsLoading { get; set; }

    public bool IsStarting => starting is { IsRunning: true };

    public void WaitForRoom(IEnumerator steps) => patience = owner.StartRoutine(steps);

    public void StopWaitingForRoom() => patience?.Stop();

    public void Join(IEnumerator steps)
    {
        joining?.Stop();
        joining = owner.StartRoutine(steps);
    }

    public void Start(IEnumerator steps) => starting = owner.StartRoutine(steps);

    public void StopStarting() => starting?.Stop();

    /// <summary>Hands out the handler once.</summary>
    public Action<int>? TakeLevelHandler()
    {
        var handler = levelHandler;
        levelHandler = null;
        return handler;
    }

    public void End()
    {
        joining?.Stop();
        patience?.Stop();
        starting?.Stop();
        levelHandler = null;
    }
}
