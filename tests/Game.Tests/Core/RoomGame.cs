using Sixfold.Game.Core;
using Sixfold.Online.Rooms;
using Sixfold.Server.Tests;

namespace Sixfold.Game.Tests.Core;

/// <summary>A game that plays with others.</summary>
internal static class RoomGame
{
    /// <summary>Creates the room.</summary>
    public static void EnterRoom(this GameWorld game, TestServer server, string room)
    {
        var client = Network.Client;
        client.Connect(new RoomConnection([server.Server.Address], server.LogIn("player of " + room), "1"));
        game.Until(null, () => client.IsReadyToJoin);
        client.CreateRoom(new RoomOptions { Name = room });
        game.Until(null, () => client.State == ClientState.InRoom);
        client.IsMessageQueueRunning = true;
    }

    public static void Until(this GameWorld game, RoomPlayer? other, Func<bool> isDone, Action? frame = null) => Wait.Until(isDone, () =>
    {
        game.World.Step(0.01f);
        other?.Client.Poll();
        frame?.Invoke();
        Thread.Sleep(8);
    });
}
