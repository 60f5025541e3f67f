using System.Collections;
using Sixfold.Engine;
using Sixfold.Game.Social;
using Sixfold.Online.Rooms;

namespace Sixfold.Game.Match;

// When everybody in the room loads the level.
public sealed partial class NetService
{
    private bool MayStart => State is GameState.Prepare or GameState.Loading or GameState.Play || search is { IsBack: true };

    public void SetWaitingComplete()
    {
        if (search is null)
            return;
        search.IsWaitingComplete = true;
        TryStartFight();
    }

    public override void OnEvent(byte code, object? content, Player sender)
    {
        if (search is not { IsLoading: false } || !sender.IsMaster)
            return;
        switch ((PhotonNetEvents)code)
        {
            case PhotonNetEvents.START_LOAD:
                if (!search.IsStarting)
                    search.Start(StartLoadMatchWithPause(search));
                OnMatchStarted?.Invoke();
                break;
            case PhotonNetEvents.CANCEL_LOAD:
                search.StopStarting();
                break;
        }
    }

    private void TryStartFight()
    {
        if (search is not { IsLoading: false, IsStarting: false } || Client.CurrentRoom is not { } room)
            return;
        if (!MayStart)
            GiveUp();
        else if (StartsAtOnce(search))
            StartLoadMatch(search);
        else if (CanStartLoadFight(search, room))
            search.Start(StartLoadMatchWithPause(search));
    }

    /// <summary>The level loads without waiting for more players.</summary>
    private static bool StartsAtOnce(MatchSearch search) =>
        search.Mode is GameModes.Blueprint or GameModes.Tutorial
        || search.IsPartyRoom || search.IsOffline || !IsBattleTutorialFinished || State is GameState.Play or GameState.Finish;

    private bool CanStartLoadFight(MatchSearch search, Room room)
    {
        // The former master may have left while loading the level. The new one starts the match without waiting for more players.
        var takesOver = State == GameState.Loading;
        var isComplete = takesOver || room.PlayerCount >= _gameSettings.MinPlayersForStartFight;
        return (Client.IsMasterClient && isComplete) || search.RoomName.Length > 0 || search.IsWaitingComplete;
    }

    private void StartLoadMatch(MatchSearch search)
    {
        if (Client.IsMasterClient)
            SetLoading();
        LoadMatch(search);
        Client.IsMessageQueueRunning = false;
    }

    private IEnumerator StartLoadMatchWithPause(MatchSearch search)
    {
        if (Client.IsMasterClient)
            SetLoading();
        else
            Client.IsMessageQueueRunning = false;
        yield return Wait.Seconds(_gameSettings.StartLoadingFightDelay);
        if (Client.CurrentRoom is null)
            BreakSearchMatchByBadConnection();
        else
            LoadMatch(search);
    }

    private void LoadMatch(MatchSearch search)
    {
        search.IsLoading = true;
        if (!Client.OfflineMode)
            LastMatch.Begin(SharedMatch, parties.Current?.LobbyID ?? "");
        var level = Client.CurrentRoom!.Level ?? search.Level;
        if (Client.IsMasterClient)
            Client.RaiseEvent((byte)PhotonNetEvents.START_LOAD);
        chatService.SetOnlineStatus(OnlineStatus.Playing);
        if (search.TakeLevelHandler() is { } handler)
            handler(level);
        else
            _levelLoaderService.LoadLevel(level, false);
    }

    /// <summary>Leaves a match that runs already as it is.</summary>
    private static void SetLoading()
    {
        if (Client.CurrentRoom is { State: GameState.Prepare } room)
            room.State = GameState.Loading;
    }
}
