using Sixfold.Game.Core;
using Sixfold.Online.Rooms;

namespace Sixfold.Game.Match;

/// <summary>
/// Searches for matches and holds the connection to the rooms. There is one search at a time: a new one takes the place of the
/// last. Each ends by its level handler, by <see cref="OnConnectFailed"/> or by <see cref="OnSearchAbandoned"/>.
/// </summary>
public interface INetService : IService
{
    /// <summary>A player is in the room of the search. Raised for the local player, too.</summary>
    event Action<Player>? OnPlayerConnected;

    event Action<Player>? OnPlayerDisonnected;

    /// <summary>Everybody in the room, after its master left.</summary>
    event Action<IReadOnlyList<Player>>? OnChangeRoomPlayers;

    /// <summary>The room's master loads the level; the level handler follows.</summary>
    event Action? OnMatchStarted;

    /// <summary>A search ended without a match. The player is told already, or will be by <see cref="TakeFailure"/>.</summary>
    event Action? OnConnectFailed;

    /// <summary>The search was cancelled or gave way to another one. Whatever shows it closes.</summary>
    event Action? OnSearchAbandoned;

    /// <summary>A search runs, or has found a match whose level doesn't load yet. The player is among the menus and may still be called away.</summary>
    bool IsSearching { get; }

    /// <summary>
    /// The player has asked for a match and waits for it: no notice calls him away. Set it after the search has begun; it ends with that search.
    /// </summary>
    bool IsUndisturbed { get; set; }

    /// <summary>The player is in a match, or its level loads. The range is no match.</summary>
    bool IsInMatch { get; }

    /// <summary>The player is in a room, or has left the last one by a broken connection.</summary>
    bool HasToken { get; }

    /// <summary>Strangers have left the player without a fight: for a while his searches lead to bots alone.</summary>
    bool IsCautious { get; }

    /// <summary>
    /// The player has dropped out of a match that may still run. The next random search looks for it first, and for nothing else while his
    /// party waits for him.
    /// </summary>
    bool HasWayBack { get; }

    /// <summary>The running search has led the player back into the match that he had dropped out of.</summary>
    bool IsBack { get; }

    /// <summary>True once after the player has dropped out of a match, also when the program was started anew: it is time to tell him.</summary>
    bool TakeLoss();

    /// <summary>
    /// Ids of the texts that tell why the last search failed, for the lobby that was loaded after it. Handed out once; null when there is
    /// nothing to tell.
    /// </summary>
    (string Title, string Reason)? TakeFailure();

    /// <summary>
    /// Closes the way back into the current match. Call it in the same step that books the match's result, so that nobody gets the result
    /// twice.
    /// </summary>
    void ForgetRoom();

    /// <summary>Tells the player that the match to return to has ended meanwhile.</summary>
    void TellMissedEnd();

    /// <summary>The next search opens a room instead of looking for one.</summary>
    bool FirstCreate { get; set; }

    /// <summary>The match starts with the players who are there.</summary>
    void SetWaitingComplete();

    void SetPlayerProperties();

    /// <summary>Tells the room about other weapons or skins.</summary>
    void ChangeCurrentPlayerStuff();

    /// <param name="level">Scene index.</param>
    /// <param name="gameMode">One of <see cref="GameModes"/>.</param>
    /// <param name="loadRoomHandler">Called once, with the match's level, when it is time to load it. Null: it is loaded at once.</param>
    void ConnectAndJoinRandomRoom(int level, int gameMode, Action<int>? loadRoomHandler);

    /// <inheritdoc cref="ConnectAndJoinRandomRoom(int, int, Action{int}?)"/>
    /// <returns>The level that is searched for; somebody else's room may have another.</returns>
    int ConnectAndJoinRandomRoom(int gameMode, Action<int>? loadRoomHandler);

    /// <param name="chosen">At least one.</param>
    /// <inheritdoc cref="ConnectAndJoinRandomRoom(int, Action{int}?)"/>
    int ConnectAndJoinRandomBlueprintRoom(int gameMode, SceneIds.BlueprintDeathmatchLevels[] chosen, Action<int>? loadRoomHandler);

    /// <param name="region">Blank for any.</param>
    /// <param name="friend">Backend id of a friend in the room in whose team the player wants to fight; blank for nobody.</param>
    /// <inheritdoc cref="ConnectAndJoinRandomRoom(int, Action{int}?)"/>
    int ConnectAndJoinRoom(string region, string roomName, int level, int gameMode, Action<int>? loadRoomHandler, string friend = "");

    /// <summary>Opens the room of the player's party.</summary>
    /// <inheritdoc cref="ConnectAndJoinRandomRoom(int, Action{int}?)"/>
    int CreateLobbyRoom(int level, int gameMode, bool isPrivate, Action<int>? loadRoomHandler);

    /// <summary>Leaves the match for good. The lobby follows.</summary>
    void LeaveRoom();

    void CancelSearching();

    /// <summary>
    /// Ends a search before the player goes to friends, so that nobody waits for him in the room that it has found. A match that has begun to
    /// load goes on.
    /// </summary>
    void StopSearch();

    /// <summary>The match that was found never began, or has no fight for the player: leaves it as a search that failed.</summary>
    void GiveUp();

    /// <summary>Master only: no random search finds the room any more.</summary>
    void CloseCurrentRoom();

    /// <summary>Master only: nobody at all comes in any more.</summary>
    void TotalCloseCurrentRoom();
}
