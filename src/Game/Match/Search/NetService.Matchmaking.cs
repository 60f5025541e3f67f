using System.Collections;
using System.Globalization;
using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Online.Rooms;

namespace Sixfold.Game.Match;

// Which room a search enters.
public sealed partial class NetService
{
    private const float SecondsBeforeJoin = 2;
    private const int RoomSize = 6;

    private static readonly string[] LobbyProperties =
    [
        RoomCodes.Level, RoomCodes.Mode, RoomCodes.IsClosed, RoomCodes.Token, RoomCodes.Rank, RoomCodes.Reserved, RoomCodes.StartTime, RoomCodes.State,
    ];

    private readonly MapRotation deathmatchMaps = new([.. SceneIds.DeathmatchMaps.Cast<int>()]);
    private readonly MapRotation blueprintMaps = new([.. SceneIds.BlueprintMaps.Cast<int>()]);

    public bool FirstCreate { get; set; }

    private static bool IsBattleTutorialFinished => UserDBManager.user.Current.isBattleTutorialFinished;

    public void ConnectAndJoinRandomRoom(int level, int gameMode, Action<int>? loadRoomHandler) =>
        Begin(new MatchSearch(this, (GameModes)gameMode, level, loadRoomHandler) { ChosenMaps = [level] });

    public int ConnectAndJoinRandomRoom(int gameMode, Action<int>? loadRoomHandler) =>
        SearchAnywhere((GameModes)gameMode, [], static maps => maps.Next(), loadRoomHandler);

    public int ConnectAndJoinRandomBlueprintRoom(int gameMode, SceneIds.BlueprintDeathmatchLevels[] chosen, Action<int>? loadRoomHandler)
    {
        Log("Blueprint maps count {0}", chosen.Length);
        int[] wanted = [.. chosen.Cast<int>()];
        return SearchAnywhere((GameModes)gameMode, wanted, maps => maps == blueprintMaps ? maps.Next(wanted) : maps.Next(), loadRoomHandler);
    }

    public int ConnectAndJoinRoom(string region, string roomName, int level, int gameMode, Action<int>? loadRoomHandler, string friend = "")
    {
        Begin(new MatchSearch(this, (GameModes)gameMode, level, loadRoomHandler) { RoomName = roomName, Friend = friend, Region = region });
        return CountAsPlayed((GameModes)gameMode, level);
    }

    public int CreateLobbyRoom(int level, int gameMode, bool isPrivate, Action<int>? loadRoomHandler)
    {
        Begin(new MatchSearch(this, (GameModes)gameMode, level, loadRoomHandler) { IsPartyRoom = true, IsPrivate = isPrivate });
        return CountAsPlayed((GameModes)gameMode, level);
    }

    public override void OnJoinRandomFailed(JoinError error, string message)
    {
        if (search is not null)
            JoinAnyRoom(search);
    }

    // Trying again wouldn't help: the room is full, closed or gone.
    public override void OnJoinRoomFailed(JoinError error, string message) => FailToEnter(error);

    public override void OnCreateRoomFailed(JoinError error, string message) => FailToEnter(error);

    /// <summary>Until the first training is finished, the player fights alone, whatever was searched for.</summary>
    private int SearchAnywhere(GameModes mode, int[] chosen, Func<MapRotation, int> choose, Action<int>? loadRoomHandler)
    {
        var level = mode switch
        {
            GameModes.Tutorial => _gameSettings.TutorialBattleLevelIndex,
            _ => MapsOf(mode) is { } maps ? choose(maps) : 0,
        };
        Begin(new MatchSearch(this, mode, level, loadRoomHandler) { ChosenMaps = chosen, IsOffline = !IsBattleTutorialFinished });
        return level;
    }

    private int CountAsPlayed(GameModes mode, int level)
    {
        if (MapsOf(mode) is not { } maps)
            return 0;
        maps.Play(level);
        return level;
    }

    private MapRotation? MapsOf(GameModes mode) => mode switch
    {
        GameModes.Deathmatch => deathmatchMaps,
        GameModes.Blueprint => blueprintMaps,
        _ => null,
    };

    /// <summary>Whether there is such a match. The room's master, another player, could name any scene of the game.</summary>
    private bool IsPlayable(Room room) => Client.OfflineMode || (room is { Mode: { } mode, Level: { } level } && MapsOf(mode)?.All.Contains(level) == true);

    private IEnumerator WaitAndJoinRandomRoom(MatchSearch search)
    {
        // The wait lets others open a room first. Offline there are no others.
        if (!search.IsOffline)
            yield return Wait.Seconds(SecondsBeforeJoin);
        while (!Client.IsReadyToJoin)
            yield return null;
        JoinRandomRoom(search);
    }

    private void JoinRandomRoom(MatchSearch search)
    {
        SetPlayerProperties();
        var isAlone = search.IsOffline || !IsBattleTutorialFinished;
        var ownsParty = search.IsPartyRoom && parties.Current is { IsOwner: true };
        if (isAlone || FirstCreate || IsWary(search))
        {
            FirstCreate = false;
            CreateRoom(search);
        }
        else if (ownsParty && !HasWayBack)
        {
            CreateRoom(search);
        }
        else if (string.IsNullOrWhiteSpace(search.RoomName))
        {
            ChooseFilters(search);
            JoinAnyRoom(search);
        }
        else
        {
            Client.JoinRoom(search.RoomName);
        }
    }

    /// <summary>
    /// What to ask the server for. First the match that the player dropped out of, once; while others read their results there, he can still
    /// read his. Then matches on the maps that he chose, and then any, also those that have just begun, where a bot makes room for him: the server
    /// prefers the fullest, so players who search in the same moment meet, wherever the first of them was led. Players who dropped out together,
    /// as when the server was killed, all look for their old match first, and so meet in the next one.
    /// </summary>
    private void ChooseFilters(MatchSearch search)
    {
        search.Filters.Clear();
        // Quotes are doubled because the room's master, another player, wrote the token.
        search.LastRoom = HasWayBack ? LastMatch.Token : "";
        if (search.LastRoom.Replace("'", "''") is { Length: > 0 } last)
            foreach (var state in (GameState[])[GameState.Play, GameState.Finish])
                search.Filters.Enqueue(string.Create(CultureInfo.InvariantCulture, $"{RoomCodes.Token} = '{last}' and {RoomCodes.State} = {(int)state}"));
        search.IsForLastRoom = search.LastRoom.Length > 0 && (search.IsPartyRoom || parties.Current is { IsShared: true });
        if (search.IsForLastRoom)
            return;
        var isOpen = string.Create(CultureInfo.InvariantCulture,
            $"{RoomCodes.Mode} = {(int)search.Mode} and {RoomCodes.IsClosed} = 0 and {RoomCodes.Token} <> '{leftMatch.Replace("'", "''")}' and {RoomCodes.State} in ({(int)GameState.Prepare}, {(int)GameState.Loading}, {(int)GameState.Play})");
        foreach (var map in search.ChosenMaps)
            search.Filters.Enqueue(string.Create(CultureInfo.InvariantCulture, $"{isOpen} and {RoomCodes.Level} = {map}"));
        // Another player's program may name any scene of the game.
        search.Filters.Enqueue($"{isOpen} and {RoomCodes.Level} in ({string.Join(", ", MapsOf(search.Mode)?.All ?? [search.Level])})");
    }

    private void JoinAnyRoom(MatchSearch search)
    {
        if (search.Filters.TryDequeue(out var filter))
            Client.JoinRandomRoom(filter, RoomSize);
        else if (search is { IsForLastRoom: true, IsPartyRoom: false })
            GiveUpLastRoom();
        else
            CreateRoom(search);
    }

    private void GiveUpLastRoom()
    {
        ForgetRoom();
        BreakSearch("ids_match_over_title", "ids_match_over_text");
    }

    private void CreateRoom(MatchSearch search)
    {
        var isClosed = search.Mode is GameModes.Tutorial or GameModes.Zombie || search.IsPartyRoom || search.IsPrivate || IsWary(search);
        Client.CreateRoom(new RoomOptions
        {
            MaxPlayers = RoomSize,
            LobbyProperties = LobbyProperties,
            Properties = new Dictionary<string, object?>
            {
                [RoomCodes.Level] = search.Level,
                [RoomCodes.Mode] = (int)search.Mode,
                [RoomCodes.IsClosed] = isClosed ? 1 : 0,
                [RoomCodes.Token] = Guid.NewGuid().ToString(),
                [RoomCodes.Rank] = (int)PlayerProperties.GetRoomRank(UserDBManager.user.Current.playerRank),
                [RoomCodes.Reserved] = 0,
                [RoomCodes.StartTime] = 0f,
                [RoomCodes.State] = (int)GameState.Prepare,
            },
        });
    }

    private void FailToEnter(JoinError error)
    {
        if (search is null)
            return;
        if (search.RoomName.Length == 0)
        {
            LogError("The room can't be entered: {0}.", error);
            BreakSearchMatchByBadConnection();
            return;
        }
        Log("The friend's match can't be entered: {0}.", error);
        BreakSearch("ids_friends_join_title", error switch
        {
            JoinError.Full => "ids_friends_join_nospace",
            JoinError.Closed => "ids_friends_join_notime",
            _ => "ids_friends_join_noway",
        });
    }
}
