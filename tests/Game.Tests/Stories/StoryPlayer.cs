using Sixfold.Engine;
using Sixfold.Game.Combat;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Economy;
using Sixfold.Game.Hud;
using Sixfold.Game.Lobby;
using Sixfold.Game.Match;
using Sixfold.Game.Parties;
using Sixfold.Game.Social;
using Sixfold.Game.Tests.Core;
using Sixfold.Game.Tests.Players;
using Sixfold.Game.Tests.Profiles;
using Sixfold.Game.Ui;
using Sixfold.Online;
using Sixfold.Server.Tests;

namespace Sixfold.Game.Tests.Stories;

/// <summary>
/// A person at a machine, who starts the program and ends it, sees what it shows, and presses what can be reached on the screen.
/// </summary>
internal sealed class StoryPlayer(string name, Story story, TestServer server, string home) : IDisposable
{
    /// <summary>Enough for all that greets those who know the game.</summary>
    public const int FirstMatches = 20;

    private const float LongestFrame = 0.1f;

    /// <summary>Seconds from the search to the fight that it leads to.</summary>
    private const double LongestLoad = 40;

    private readonly List<Task> endings = [];
    private string folder = home;
    private StoryLine? line;
    private GameThread<PlayerGame>? thread;
    private Task<GameThread<PlayerGame>>? starting;

    public string Name => name;

    /// <summary>The player's backend id; blank before the first start.</summary>
    public string Id { get; private set; } = "";

    /// <summary>The program runs, and its start is over.</summary>
    public bool IsThere => thread is not null;

    /// <summary>The machine sleeps: nothing happens there.</summary>
    public bool IsAsleep => OnlineClock.Timestamp < awakeAt;

    /// <summary>Lines of the party's chat that the player has read.</summary>
    public List<string> Heard { get; } = [];

    /// <summary>Id of the party to which the player belongs by all that he has done; null for none.</summary>
    public string? Belongs { get; private set; }

    public bool IsAway => thread is null && starting is null && endings.TrueForAll(static ending => ending.IsCompleted);

    public StoryLine Line => line!;

    /// <summary>The player's line is broken, or the program has just gone without a word.</summary>
    public bool IsSilent => line is { IsBroken: true } && (IsThere || OnlineClock.GetElapsedTime(LastTrouble).TotalSeconds < 15);

    /// <summary>What the player was told, when, and whether it gives the reason for something unwanted.</summary>
    public List<(long Time, string Text, bool IsReason)> Read { get; } = [];

    /// <summary>Rooms of the matches whose result the player has seen.</summary>
    public List<string> Results { get; } = [];

    /// <summary>The room of the match to which Play should lead back, as the player was told. Null when there is none.</summary>
    public string? LostMatch { get; private set; }

    /// <summary>
    /// The player has left the party or its match, or was thrown out. Otherwise he belongs to his party, whatever happens to lines and
    /// servers.
    /// </summary>
    public bool MayLoseParty { get; set; }

    /// <summary>Id of the party that the player is in; null when there is none.</summary>
    public string? PartyId => party?.Id;

    /// <summary>Id of the party that ended for the player without his doing, until it is taken.</summary>
    public string? TakeLostParty()
    {
        var lost = lostParty;
        lostParty = null;
        return lost;
    }

    /// <summary>The program has brought a day's reward, and the player hasn't seen it yet.</summary>
    public bool HasUnseenReward { get; private set; }

    /// <summary>Seconds that the player's machine was too slow for, since this was last asked.</summary>
    public double TakeSkipped()
    {
        var seconds = skipped;
        skipped = 0;
        return seconds;
    }

    /// <summary>When the player's program or line was last interrupted.</summary>
    public long LastTrouble { get; private set; }

    /// <summary>What the player had and had done when the program ended.</summary>
    private Figures? before;

    private long awakeAt;
    private int renamings;
    private double skipped;
    private string? lastMatch;

    /// <summary>The last room that the player came into, also when it was gone within the same frame.</summary>
    private (string? Name, long Time) lastRoom;

    private string? lostParty;
    private bool wasAlone;
    private (string, string?) place;
    private PartyNote? party;

    public void Start(params (string, string)[] files)
    {
        line?.Dispose();
        line = new StoryLine(server);
        var way = line.Address;
        starting = Task.Run(() => new GameThread<PlayerGame>(() => Boot(way, files)));
    }

    /// <summary>Ends the program as a player does.</summary>
    public void Quit() => End(static _ => { });

    /// <summary>The program is gone from one moment to the next.</summary>
    public void Kill() => End(game =>
    {
        line!.Kill();
        folder = game.Kill();
    });

    /// <summary>The player has left the match on purpose.</summary>
    public void ForgetMatch() => lastMatch = null;

    public void Disturb() => LastTrouble = OnlineClock.Timestamp;

    public void LoseLine(double seconds)
    {
        Disturb();
        line!.Break(seconds);
    }

    /// <summary>Closes the laptop.</summary>
    public void Sleep(double seconds)
    {
        LoseLine(seconds);
        awakeAt = OnlineClock.Timestamp + (long)(seconds * System.Diagnostics.Stopwatch.Frequency);
    }

    /// <summary>The new name begins with the old one.</summary>
    public void Rename() => Ask(game => game.Data.PlayerName = $"{name}{++renamings}");

    public void LoseToZombies() => Ask(static _ =>
    {
        PartyStage.Zombies?.GameEnd();
        return true;
    });

    /// <summary>What the player says in the party's chat.</summary>
    public void Say(string line) => Ask(game =>
    {
        if (game.Parties.Current is { } own)
            App.Instance.Get<IChatService>()!.Send(own.LobbyID, ChatMessageType.PublishChat, null, line);
        return true;
    });

    /// <summary>Takes up a start that is done.</summary>
    public void Tend()
    {
        line?.Tend();
        if (starting is not { IsCompleted: true } done)
            return;
        starting = null;
        thread = done.GetAwaiter().GetResult();
        story.Note($"  {name} is in the lobby.");
    }

    /// <summary>Plays on until that moment of <see cref="OnlineClock"/>.</summary>
    public Task Live(long until) => thread is null || IsAsleep ? Task.CompletedTask : thread.Begin(game =>
    {
        for (var last = OnlineClock.Timestamp; last < until; Thread.Sleep(1))
        {
            var passed = (float)OnlineClock.GetElapsedTime(last).TotalSeconds;
            last = OnlineClock.Timestamp;
            game.World.Step(Math.Min(passed, LongestFrame));
            skipped += Math.Max(0, passed - LongestFrame);
            Watch(game);
            if (HasUnseenReward && Hand.Find(game.World, "DailyRewardsDialog/Take") is not null)
            {
                HasUnseenReward = false;
                story.Note($"  {name} sees the day's reward.");
            }
        }
    });

    public T? Ask<T>(Func<PlayerGame, T> what) => thread is null ? default : thread.Do(what);

    /// <param name="path">The name of the button's object, after those of some that it lies in: "LobbyScreen/Play".</param>
    public bool CanPress(string path) => Ask(game => Hand.Find(game.World, path) is not null);

    /// <summary>False when the button can't be reached any more.</summary>
    public bool Press(string path) => Ask(game => Hand.Press(Hand.Find(game.World, path)));

    /// <summary>To the notice that asks something, if there is one.</summary>
    public void SayYes() => Ask(static game =>
    {
        Hand.FindQuestion(game.World)?.OnPositiveClick();
        return true;
    });

    public void Strike(Key key) => Ask(game => game.World.Module<InputModule>().Played.Strike(key));

    public void Dispose()
    {
        starting?.GetAwaiter().GetResult().Dispose();
        thread?.Dispose();
        Task.WaitAll(endings);
        line?.Dispose();
    }

    private void End(Action<PlayerGame> how)
    {
        var ended = thread!;
        thread = null;
        Disturb();
        party = null;
        Belongs = null;
        HasUnseenReward = false;
        ended.Do(game =>
        {
            before = Figures.Of(game);
            how(game);
        });
        endings.Add(Task.Run(ended.Dispose));
    }

    private PlayerGame Boot(ServerAddress way, (string, string)[] files)
    {
        var game = new PlayerGame(folder, way, files);
        if (game.LogIn())
        {
            game.GiveFirstItems();
            game.Data.PlayerName = name;
            game.User.isBattleTutorialFinished = game.User.isMetaTutorialFinished = game.User.playerNameChanged = true;
            game.User.totalGamePlayCount = FirstMatches;
            game.User.Save();
        }

        if (before is not null && Figures.Of(game) is var now && now != before)
            story.Fail($"{name} had {before} and has {now} after his program was started again.");
        game.Until(() => game.Backend.PhotonAuthToken is not null);
        Id = game.Backend.PlayFabId!;
        App.Instance.Subscribe(NotificationType.ShowNotification, (_, sent) => Hear(sent is ShowNotificationParams told ? $"{told.Title} {told.Body}" : "", isReason: false));
        App.Instance.Subscribe(NotificationType.ShowAlert, (_, sent) => Hear(sent is ShowAlertNotificationParams told ? $"{told.Title}: {told.Body}" : "", isReason: true));
        App.Instance.Subscribe(NotificationType.ShowView, (_, sent) => See(game, (ShowViewNotificationParams)sent!));
        App.Instance.Get<INetService>()!.OnPlayerConnected += _ => lastRoom = (Network.Client.CurrentRoom?.Name, OnlineClock.Timestamp);
        game.World.LayViews().Get<CanvasGroup>()!.Alpha = 1;
        // The boot's sign would lie over all.
        game.World.Find("LoadingLogo")?.Destroy();
        game.World.LoadScene(SceneIds.Lobby);
        game.Until(static () => SceneIds.IsInLobby && World.Current.Find<MainMenu>() is { IsSeen: true });
        return game;
    }

    private void Hear(string text, bool isReason)
    {
        story.Note($"  {name} reads: {text}");
        if (text.StartsWith("Match interrupted", StringComparison.Ordinal))
        {
            LostMatch = lastMatch ?? (OnlineClock.GetElapsedTime(lastRoom.Time).TotalSeconds < 20 ? lastRoom.Name : null);
            if (LostMatch is null)
                story.Fail($"{name} reads of a lost match, and there was none.");
        }

        lock (Read)
            Read.Add((OnlineClock.Timestamp, text, isReason || (MayLoseParty && text.Contains("no longer in this party"))));
    }

    /// <summary>Notes where the player is, and what becomes of him there.</summary>
    private void Watch(PlayerGame game)
    {
        var newPlace = (Scene: game.World.ActiveScene.Name, Room: Network.Client.CurrentRoom?.Name);
        if (newPlace != place)
            story.Note($"  {name} is in {newPlace.Scene}{(newPlace.Room is { } room ? $", room {room}" : "")}.");
        place = newPlace;
        if (PartyStage.IsFighting)
            LostMatch = null;
        if (newPlace.Room is not null && (newPlace.Scene != SceneIds.Lobby || Network.Client.CurrentRoom!.State != GameState.Prepare) && !RangeVisit.IsOpen)
            lastMatch = newPlace.Room;
        WatchBots(game);
        WatchParty(game.Parties.Current);
    }

    private void WatchParty(TeamLobby? own)
    {
        var seen = own is null ? null : new PartyNote(
            own.LobbyID, own.GetLobbyMember(own.LobbyOwner)?.UserName, own.MembersCount, own.MapType, own.WaitPlayersInRoom, own.InGame, App.Instance.Get<IPartyService>()!.NextMatch is not null);
        if (seen == party)
            return;
        story.Note($"  {name}'s party: {seen?.ToString() ?? "none"}");
        if (seen?.Id != party?.Id)
        {
            // Who is busy in another match when his leader starts one, or still loads it, is left behind.
            if (MayLoseParty || (App.Instance.Get<INetService>()!.IsInMatch && !Network.Client.OfflineMode))
                Belongs = null;
            else if (party is { Members: > 1 })
                lostParty = party.Id;
            if (own is not null)
                App.Instance.Get<IChatService>()!.AddPublishMessageListener(own.LobbyID, (_, _, line) => Heard.Add(line));
        }

        if (own is { IsShared: true })
        {
            MayLoseParty &= seen?.Id == party?.Id && party is { Members: > 1 };
            Belongs = own.LobbyID;
        }
        party = seen;
    }

    /// <summary>
    /// Whoever has others to go back to isn't sent among bots, unless the server was lost a moment ago, and fights on among them only to read the result.
    /// </summary>
    private void WatchBots(PlayerGame game)
    {
        var isAlone = PartyStage.IsFighting && Network.Client.OfflineMode;
        if (isAlone && !wasAlone)
        {
            story.Note($"  {name} fights bots.");
            var chat = App.Instance.Get<IChatService>()!;
            if (GameModeManager.CurrentGameMode!.GameTimeLeft > 0 && !chat.HasLostServer && game.World.Clock.RealNow - chat.ConnectedTime > LongestLoad && (game.Parties.Current is { IsShared: true } || App.Instance.Get<INetService>()!.HasWayBack))
                story.Fail($"{name} fights bots, while others wait for him.");
        }

        wasAlone = isAlone;
    }

    private void See(PlayerGame game, ShowViewNotificationParams view)
    {
        if (view.ViewName == ViewName.DailyRewardsDialog && view.Data is object[] { Length: 2 } and [_, false])
        {
            HasUnseenReward = true;
            story.Note($"  {name} is to see the day's reward.");
        }
        // Its window, still fading in, gives way to the party's page. The reward is his already.
        if (view.ViewName == ViewName.TeamLobbyScreen && game.World.Find<DailyRewardsDialog>() is not null)
            HasUnseenReward = false;

        if (view.Data is not OpenGameInfoScreenParams { Type: GameInfoScreen.TypeOpen.FinalResult })
            return;
        var room = Network.Client.CurrentRoom?.Name ?? "none";
        story.Note($"  {name} sees the result of {room}.");
        if (Results.Contains(room))
            story.Fail($"{name} has a second result of the match {room}.");
        Results.Add(room);
        lastMatch = null;
    }

    /// <summary>What the player's program knows of his party.</summary>
    private sealed record PartyNote(string Id, string? Leader, int Members, int Map, bool IsStarting, bool IsPlaying, bool IsCalling)
    {
        public override string ToString() =>
            $"{Id[^6..]} led by {Leader}, {Members} members, map {Map}{(IsStarting ? ", starts" : "")}{(IsPlaying ? ", plays" : "")}{(IsCalling ? ", calls" : "")}";
    }

    private sealed record Figures(int Silver, int Gold, int Matches, int Rating, int Day, int Items)
    {
        public static Figures Of(PlayerGame game) => new(
            game.User.softCurrency, game.User.goldCurrency, game.User.totalGamePlayCount, game.Data.Rating, game.User.currentDayForReward, UserDBManager.userInventory.Count());
    }
}
