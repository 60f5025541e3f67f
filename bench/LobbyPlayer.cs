using System.Collections.Concurrent;
using System.Diagnostics;
using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Players;
using Sixfold.Online;

namespace Sixfold.Bench;

/// <summary>A player who is logged in to a server and sits in the lobby, without the picture: sixty frames a second in a thread of its own.</summary>
internal sealed class LobbyPlayer : IDisposable
{
    private static readonly TimeSpan Frame = TimeSpan.FromSeconds(1 / 60.0);
    private static readonly TimeSpan Patience = TimeSpan.FromSeconds(60);

    private readonly ConcurrentQueue<Action<World>> orders = new();
    private readonly Thread thread;
    private volatile bool isLeaving;

    /// <param name="server">The server to log in to.</param>
    /// <param name="realtime">The address of the server's chat; null for the same.</param>
    public LobbyPlayer(ServerAddress server, ServerAddress? realtime = null)
    {
        thread = new Thread(() => Live(server, realtime ?? server)) { IsBackground = true, Name = "Player" };
        thread.Start();
    }

    /// <summary>The result of a frame, once that is no longer null.</summary>
    public T Until<T>(Func<World, T?> look)
        where T : class
    {
        var found = new TaskCompletionSource<T>();
        void Look(World world)
        {
            if (look(world) is { } answer)
                found.SetResult(answer);
            else
                orders.Enqueue(Look);
        }

        orders.Enqueue(Look);
        return found.Task.WaitAsync(Patience).GetAwaiter().GetResult();
    }

    public T Do<T>(Func<World, T> work) => (T)Until(world => (object?)work(world) ?? "")!;

    public void Dispose()
    {
        isLeaving = true;
        thread.Join();
    }

    private void Live(ServerAddress server, ServerAddress realtime)
    {
        using var world = new World(new WorldOptions());
        PlayerBackend.Address = server;
        world.LoadScene(0);
        App.Initialize(boots: false);
        while (!App.IsRunning)
            world.Step(1 / 60f);
        DBManager.Init(null, false).MoveNext();
        // A player without a name isn't heard in the chat.
        App.Instance.Get<PlayerDataService>()!.PlayerName = "Player";
        App.Instance.Get<PlayFabService>()!.LoginPlayFab(_ => PlayerBackend.Address = realtime);

        for (var next = Stopwatch.GetTimestamp(); !isLeaving; next += (long)(Frame.TotalSeconds * Stopwatch.Frequency))
        {
            for (var left = orders.Count; left > 0 && orders.TryDequeue(out var order); left--)
                order(world);
            world.Step(1 / 60f);
            if (Stopwatch.GetElapsedTime(Stopwatch.GetTimestamp(), next) is { Ticks: > 0 } rest)
                Thread.Sleep(rest);
            else
                next = Stopwatch.GetTimestamp();
        }
    }
}
