using System.Numerics;
using Sixfold.Engine;
using Sixfold.Game.Combat;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Match;
using Sixfold.Game.Players;
using Sixfold.Online.Rooms;

namespace Sixfold.Rehearsal;

/// <summary>A game without a window or server, in a room of its own, whose chances come from a seed.</summary>
internal sealed class RehearsalWorld : IDisposable
{
    public const float Frame = 1 / 30f;

    private readonly IDisposable log;
    private readonly GameWindow? window;

    /// <param name="scene">A level.</param>
    /// <param name="seed">The same gives the same chances.</param>
    /// <param name="window">Where to draw it; null plays unseen, which is far faster.</param>
    /// <param name="rules">By which it is played.</param>
    /// <param name="enterRoom">Returns in a room that has these options; null plays alone.</param>
    /// <param name="rank">Of the room.</param>
    /// <param name="form">The player's <see cref="PlayerForm"/>.</param>
    /// <param name="folders">Content beside the game's own.</param>
    public RehearsalWorld(
        string scene, int seed, GameWindow? window = null, GameModes rules = GameModes.Deathmatch, Action<RoomOptions>? enterRoom = null, int rank = 1,
        int form = 0, params IEnumerable<string> folders)
    {
        this.window = window;
        log = Log.Listen(entry =>
        {
            if (entry.Level != LogLevel.Error)
                return;
            // Other matches, played at the same time, log on threads of their own.
            lock (Errors)
                Errors.Add(entry.Text);
        });
        // Late, as in a program that has run for weeks.
        World = new World(new WorldOptions { ContentFolders = [.. folders, .. ContentFolder.FindAll()], IsHeadless = window is null, ClockStart = 30 * 24 * 3600 });
        World.Keep(World.Content.Load<SceneObject>("Settings")!.Copy());
        App.Initialize(boots: false);
        Until(() => App.Instance.Get<PlayFabService>()?.GetStatus() == ServiceStatus.Running);
        DBManager.Init(null, false).MoveNext();
        URandom.Init(seed);
        (URandom.core.seed, URandom.gameplay.seed, URandom.weapon.seed) = (seed, seed, seed);
        EnterRoom(rules, LevelOf(scene), rank, form, enterRoom ?? PlayAlone);
        World.LoadScene(scene);
        Until(() => GameModeManager.CurrentGameMode is not null);
    }

    public World World { get; }

    /// <summary>What the game logged as an error.</summary>
    public List<string> Errors { get; } = [];

    public void Step()
    {
        if (window is null)
            World.Step(Frame);
        else
            window.Step(World, Frame);
    }

    public void Until(Func<bool> isDone)
    {
        for (var i = 0; i < 300 && !isDone(); i++)
            Step();
    }

    /// <summary>Adds a bot to a <see cref="DuelMode"/> match, and waits until it is armed.</summary>
    /// <param name="id">Id of the bot's record, below 0.</param>
    /// <param name="team">0 or 1.</param>
    /// <param name="gun">A weapon upgrade.</param>
    /// <param name="place">For the bot's feet.</param>
    /// <param name="yaw">Degrees; at 0 the bot looks to -Z.</param>
    public SceneObject Enter(int id, int team, int gun, Vector3 place, float yaw = 0)
    {
        var match = GameModeManager.CurrentGameMode!;
        var info = new PlayerGameInfo { id = id, name = $"Bot {-id}", team = team };
        info.FillWeaponsFromObjects([gun], []);
        match.playerGameInfos.Add(info);
        var fighter = Network.CreateRoomObject("Characters/Match/Bot", place, Angles.ToRotation(new Vector3(0, yaw, 0)), id)!.Owner;
        info.photonViewId = fighter.Get<PhotonView>()!.ViewID;
        match.SyncGameInfo(info);
        Until(() => fighter.Get<Inventory>()!.AllItems.Count > 1);
        return fighter;
    }

    public void Dispose()
    {
        World.Dispose();
        log.Dispose();
    }

    /// <summary>By its number the game knows a level's music.</summary>
    private static int LevelOf(string scene) =>
        Enum.TryParse<SceneIds.TeamdeathMatchLevels>(scene, out var level) ? (int)level
        : Enum.TryParse<SceneIds.BlueprintDeathmatchLevels>(scene, out var blueprint) ? (int)blueprint
        : 0;

    internal static void PlayAlone(RoomOptions options)
    {
        Network.Client.OfflineMode = true;
        Network.Client.CreateRoom(options);
    }

    private void EnterRoom(GameModes rules, int level, int rank, int form, Action<RoomOptions> enter)
    {
        enter(new RoomOptions { Name = "rehearsal", Properties = new Dictionary<string, object?> { [RoomCodes.Level] = level, [RoomCodes.Mode] = (int)rules, [RoomCodes.Rank] = rank } });
        Until(() => Network.Client.CurrentRoom is not null);
        // On rank 1 the player has the Kestrel; later a gun of the rank, as the bots do.
        var gun = rank == 1 ? 15 : DBManager.weaponUpgradeTable.GetRandomIdWeaponUpgradeForBot(rank, rank + 3);
        Network.Client.SetPlayerProperties(new Dictionary<string, object?>
        {
            [RoomCodes.Name] = "Player",
            [RoomCodes.PlayerRank] = rank,
            [RoomCodes.Form] = form,
            [RoomCodes.Weapons] = new[] { gun, 21, 24 },
            [RoomCodes.Grenades] = new[] { 6, 0 },
        });
    }
}
