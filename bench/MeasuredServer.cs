using Sixfold.Engine.Tests;
using Sixfold.Game.Core;
using Sixfold.Online;
using Sixfold.Online.Rooms;
using Sixfold.Online.Wire;
using Sixfold.Rehearsal;
using Sixfold.Server;

namespace Sixfold.Bench;

/// <summary>A server with nobody on it yet, for as long as something is measured there.</summary>
internal sealed class MeasuredServer : IDisposable
{
    private readonly TestFolder folder = new();
    private readonly GameServer server;

    public MeasuredServer()
    {
        server = GameServer.Start(new GameServerOptions { DataFolder = folder.Root, Port = 0, BytesForAddress = double.MaxValue }).GetAwaiter().GetResult();
        Key = File.ReadAllBytes(Path.Combine(folder.Root, "server.key"));
    }

    public int Port => server.Address.Port;

    /// <summary>Signs tokens that it takes for its own, so that players need no login.</summary>
    public byte[] Key { get; }

    /// <summary>A whole player in the one match here, on the thread that calls.</summary>
    /// <param name="number">The first, 0, opens the room, and the others wait for it.</param>
    /// <param name="way">The address by which the player reaches the server.</param>
    internal RehearsalWorld Join(int number, ServerAddress way) => new("Farm", seed: number, enterRoom: options =>
    {
        var client = Network.Client;
        var user = $"player{number}";
        var token = RealtimeToken.Issue(Key, user, DateTimeOffset.UtcNow.AddHours(1).ToUnixTimeSeconds()).ToText();
        client.Connect(new RoomConnection([way], new Credentials(user, token), "bench"));
        while (client.CurrentRoom is null)
        {
            client.Poll();
            if (client.IsReadyToJoin && number == 0)
                client.CreateRoom(options);
            else if (client.IsReadyToJoin)
                client.JoinRoom(options.Name);
            Thread.Sleep(50);
        }
    });

    public void Dispose()
    {
        server.DisposeAsync().AsTask().GetAwaiter().GetResult();
        folder.Dispose();
    }
}
