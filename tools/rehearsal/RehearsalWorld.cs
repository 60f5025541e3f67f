using Sixfold.Engine;
using Sixfold.Game.Combat;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Match;
using Sixfold.Online.Rooms;

namespace Sixfold.Rehearsal;

/// <summary>A game without a window or server, in a room of its own, whose chances come from a seed.</summary>
internal sealed class RehearsalWorld : IDisposable
{
    public const float Frame = 1 / 30f;

    private readonly string data = Directory.CreateTempSubdirectory("sixfold-rehearsal").FullName;
    private readonly IDisposable log;
    private readonly GameWindow? window;

    /// <param name="scene">A level.</param>
    /// <param name="seed">The same gives the same chances.</param>
    /// <param name="window">Where to draw it; null plays unseen, which is far faster.</param>
    public RehearsalWorld(string scene, int seed, GameWindow? window = null)
    {
        this.window = window;
        log = Log.Listen(entry =>
        {
            if (entry.Level == LogLevel.Error)
                Errors.Add(entry.Text);
        });
        World = new World(new WorldOptions { DataFolder = data, IsHeadless = window is null });
        World.Keep(World.Content.Load<SceneObject>("Settings")!.Copy());
        App.Initialize(boots: false);
        Until(() => App.Instance.Get<PlayFabService>()?.GetStatus() == ServiceStatus.Running);
        DBManager.Init(null, false).MoveNext();
        URandom.Init(seed);
        (URandom.core.seed, URandom.gameplay.seed, URandom.weapon.seed) = (seed, seed, seed);
        EnterRoom();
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

    public void Dispose()
    {
        World.Dispose();
        log.Dispose();
        Directory.Delete(data, recursive: true);
    }

    private void EnterRoom()
    {
        Network.Client.OfflineMode = true;
        Network.Client.CreateRoom(new RoomOptions { Properties = new Dictionary<string, object?> { ["C0"] = 0, ["C1"] = (int)GameModes.Deathmatch, ["C4"] = 1 } });
        Until(() => Network.Client.CurrentRoom is not null);
        Network.Client.SetPlayerProperties(new Dictionary<string, object?>
        {
            ["NN"] = "Player",
            ["RN"] = 1,
            ["WU"] = new[] { 15, 21, 0, 0, 0, 24, 0, 0 },
            ["WGU"] = new[] { 6, 0 },
        });
    }
}
