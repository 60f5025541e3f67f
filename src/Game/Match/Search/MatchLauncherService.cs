using System.Collections;
using System.Collections.ObjectModel;
using System.Globalization;
using R3;
using Sixfold.Engine;
using Sixfold.Game.Combat;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Parties;
using Sixfold.Game.Players;
using Sixfold.Game.Social;
using Sixfold.Game.Ui;
using Sixfold.Online.Rooms;

namespace Sixfold.Game.Match;

/// <inheritdoc cref="IMatchLauncherService"/>
[InjectionAlias(typeof(IMatchLauncherService))]
public sealed class MatchLauncherService : Service, IMatchLauncherService
{
    private const int ChatHistoryLength = 25;

    private readonly ReactiveProperty<int> current_timeout = new();
    private readonly ObservableCollection<SimplePlayer> players_in_room = [];

    /// <summary>Everybody made up in this search, for the match's bots to become.</summary>
    private readonly Queue<SimplePlayer> bot_collections = [];

    [Inject] private readonly INetService net_service = null!;
    [Inject] private readonly IChatService chat_service = null!;
    [Inject] private readonly RandomNamesSettings random_names_settings = null!;
    [Inject] private readonly GameSettings game_settings = null!;
    [Inject] private readonly IPlayerDataService player_data_service = null!;
    [Inject] private readonly IPartyService parties = null!;

    private Routine? countdown_routine;
    private int max_bot_presearch_count;

    /// <summary>The player is in a room. Only from then on others could have been found, so made-up players may appear.</summary>
    private bool can_start_fill_empty_space_for_bots;

    private string chat_room = "";

    public MatchLauncherService() => PlayersInRoom = new ReadOnlyObservableCollection<SimplePlayer>(players_in_room);

    public event Action? OnPlayerSearchingComplete;

    public event Action? OnMatchSearchingFailed;

    public event Action? OnJoinRoom;

    public ReadOnlyReactiveProperty<int> CurrentTimeout => current_timeout;

    public ReadOnlyObservableCollection<SimplePlayer> PlayersInRoom { get; }

    public bool IsActiveSearching { get; private set; }

    public bool IsMatchStartedFromSearch { get; private set; }

    public override void Run()
    {
        base.Run();
        player_data_service.Reloading += CancelSearching;
    }

    public SimplePlayer PopBotInfo() => bot_collections.TryDequeue(out var bot) ? bot : MakeBot();

    public void StartSearchDeathMatch()
    {
        StopListening();
        players_in_room.Clear();
        bot_collections.Clear();
        can_start_fill_empty_space_for_bots = false;
        max_bot_presearch_count = game_settings.MaxPlayers - game_settings.MinPlayersForStartFight;
        IsActiveSearching = true;
        current_timeout.Value = game_settings.MatchAutoStartTimeout;

        net_service.OnPlayerConnected += AddPlayer;
        net_service.OnPlayerDisonnected += RemovePlayer;
        net_service.OnChangeRoomPlayers += ShowOnly;
        net_service.OnMatchStarted += Complete;
        net_service.OnConnectFailed += Fail;
        net_service.ConnectAndJoinRandomRoom((int)GameModes.Deathmatch, OnPlayersSearchingComplete);
        // Only from here on: the new search ends the last one, whose end isn't a failure of this one.
        net_service.OnSearchAbandoned += Fail;
        countdown_routine = StartRoutine(Countdown());
    }

    public void CancelSearching()
    {
        ForgetQuickMatch();
        InterruptSearching();
    }

    public void ForgetQuickMatch() => IsMatchStartedFromSearch = false;

    public void InterruptSearching()
    {
        IsActiveSearching = false;
        StopListening();
        players_in_room.Clear();
        net_service.CancelSearching();
    }

    public void LobbyPanelInit()
    {
        if (Network.Client.CurrentRoom is not { } room)
            return;
        if (chat_room != room.Name)
        {
            LeaveChat();
            chat_room = room.Name;
            chat_service.SubscribeToChannel(chat_room, ChatHistoryLength, true);
            // The player may look at other screens meanwhile.
            chat_service.AddPublishMessageListener(chat_room, ChatHistory.Remember);
        }
        OnJoinRoom?.Invoke();
    }

    public override void OnJoinedRoom()
    {
        if (IsActiveSearching)
            LobbyPanelInit();
    }

    private IEnumerator Countdown()
    {
        for (var pause = -1; ; pause--)
        {
            if (current_timeout.Value == 1)
                FillFreePlaces();
            if (can_start_fill_empty_space_for_bots)
                AddBotNowAndThen(ref pause);
            if (current_timeout.Value <= 0)
                break;
            yield return Wait.Seconds(1);
            current_timeout.Value--;
        }
        net_service.SetWaitingComplete();
    }

    private void AddBotNowAndThen(ref int pause)
    {
        if (pause < 0)
            pause = URandom.core.Range(0, 6);
        if (pause > 0 || bot_collections.Count >= max_bot_presearch_count)
            return;
        pause = URandom.core.Range(0, 8);
        AddBot();
    }

    /// <summary>Fills about every second free place with a made-up player.</summary>
    private void FillFreePlaces()
    {
        for (var free = game_settings.MaxPlayers - players_in_room.Count; free > 0; free--)
            if (URandom.core.Range(0, 100) > 50)
                AddBot();
    }

    private void AddBot()
    {
        if (players_in_room.Count < game_settings.MaxPlayers)
            Welcome(MakeBotForMatch());
    }

    /// <summary>Gives each made-up player a name and a face that nobody else has, as far as chance allows.</summary>
    private SimplePlayer MakeBotForMatch()
    {
        var bot = MakeBot();
        for (var tries = 0; tries < 10 && players_in_room.Any(other => other.name == bot.name || other.avatar == bot.avatar); tries++)
            bot = MakeBot();
        bot_collections.Enqueue(bot);
        return bot;
    }

    private SimplePlayer MakeBot() => new(
        true, URandom.core.Range(-100, -10).ToString(CultureInfo.InvariantCulture), random_names_settings.GetRandomBotName(), AvatarsData.Instance.GetRandomAvatarPos());

    private void AddPlayer(Player player)
    {
        can_start_fill_empty_space_for_bots = true;
        if (players_in_room.Contains(Describe(player)))
            return;
        // A real player takes the place of a made-up one.
        if (players_in_room.Count >= game_settings.MaxPlayers && players_in_room.FirstOrDefault(other => other.is_bot) is { is_bot: true } bot)
            players_in_room.Remove(bot);
        Welcome(Describe(player));
    }

    private void Welcome(SimplePlayer player)
    {
        UISoundType.NewPlayerInRoom.Play();
        Dispatch(NotificationType.OnMemberJoinToLobby, new LobbyMemberParams(player.id, player.name));
        players_in_room.Add(player);
    }

    private void RemovePlayer(Player player)
    {
        var gone = Describe(player);
        if (!players_in_room.Contains(gone))
            return;
        Dispatch(NotificationType.OnMemberLeaveLobby, new LobbyMemberParams(gone.id, gone.name));
        players_in_room.Remove(gone);
    }

    private void ShowOnly(IReadOnlyList<Player> players)
    {
        while (players_in_room.Count > 0)
            players_in_room.RemoveAt(0);
        foreach (var player in players)
            players_in_room.Add(Describe(player));
    }

    private static SimplePlayer Describe(Player player) => new(
        false, player.UserId, PlayerProperties.NameOf(player), player.Avatar);

    /// <summary>The master loads the level; this client follows.</summary>
    private void Complete()
    {
        countdown_routine?.Stop();
        OnPlayerSearchingComplete?.Invoke();
    }

    private void OnPlayersSearchingComplete(int level)
    {
        StopListening();
        OnPlayerSearchingComplete?.Invoke();
        // Bots will take the places that are left, and are shown as well while the level loads.
        while (players_in_room.Count < game_settings.MaxPlayers)
            players_in_room.Add(MakeBotForMatch());
        // Must be set before the lobby's screen hides: hiding calls off a search that still runs.
        IsActiveSearching = false;
        // A match that the player comes back to stays what it was. Members of a party search only for the way back to its match.
        if (!net_service.IsBack)
            IsMatchStartedFromSearch = parties.Current is null;
        LobbyCharacterModelView.HideCharacter();
        Dispatch(NotificationType.HideAllScreens);
        Dispatch(NotificationType.HideAllDialogs);
        Dispatch(NotificationType.HideAllWidgets);
        new SearchMatchData(GameModes.Deathmatch, level) { LoadsAtOnce = true }.Show();
        players_in_room.Clear();
    }

    private void Fail()
    {
        StopListening();
        IsActiveSearching = false;
        players_in_room.Clear();
        OnMatchSearchingFailed?.Invoke();
    }

    private void StopListening()
    {
        countdown_routine?.Stop();
        net_service.OnPlayerConnected -= AddPlayer;
        net_service.OnPlayerDisonnected -= RemovePlayer;
        net_service.OnChangeRoomPlayers -= ShowOnly;
        net_service.OnMatchStarted -= Complete;
        net_service.OnConnectFailed -= Fail;
        net_service.OnSearchAbandoned -= Fail;
        LeaveChat();
    }

    private void LeaveChat()
    {
        if (chat_room.Length == 0)
            return;
        chat_service.UnsubscribeFromChannel(chat_room);
        chat_service.RemovePublishMessageListener(chat_room, ChatHistory.Remember);
        chat_room = "";
        if (parties.Current is null)
            TextChatWidget.ClearTempHistory();
    }

    /// <summary>A player in the list of those found.</summary>
    /// <param name="is_bot">A made-up player, who fills the list.</param>
    /// <param name="id">The player's user id; a negative number for a made-up one.</param>
    /// <param name="name">The name as the player typed it: show it as it is.</param>
    /// <param name="avatar">Id of the player's picture.</param>
    public readonly record struct SimplePlayer(bool is_bot, string id, string name, int avatar);
}
