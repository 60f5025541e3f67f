using Sixfold.Game.Core;
using Sixfold.Online.Rooms;
using Sixfold.Server.Tests;

namespace Sixfold.Game.Tests.Core;

/// <summary>A game that plays with others.</summary>
internal static class RoomGame
{
    /// <param name="game">On the thread of its world.</param>
    /// <param name="server">Where the room is.</param>
    /// <param name="room">Its name.</param>
    /// <param name="isNew">Creates it, and is its master.</param>
    public static void EnterRoom(this GameWorld game, TestServer server, string room, bool isNew = true)
    {
        var client = Network.Client;
        client.Connect(new RoomConnection([server.Server.Address], server.LogIn((isNew ? "master of " : "guest of ") + room), "1"));
        game.Until(null, () => client.IsReadyToJoin);
        if (isNew)
            client.CreateRoom(new RoomOptions { Name = room });
        else
            client.JoinRoom(room);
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
