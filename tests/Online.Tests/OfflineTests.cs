using System.Numerics;
using Sixfold.Online.Rooms;

namespace Sixfold.Online.Tests;

public sealed class OfflineTests : IRoomTarget, IRoomObjectPool, IRoomObject
{
    private readonly RoomClient client = new();
    private readonly List<string> heard = [];

    RoomView? IRoomObject.View { get; set; }

    [Fact]
    public void Offline_rooms_follow_the_same_path_alone()
    {
        client.AddTarget(this);
        client.Pool = this;
        client.SetPlayerProperties(new Dictionary<string, object?> { ["NN"] = "Ann" });
        client.OfflineMode = true;
        Assert.Empty(heard);
        Assert.True(client.IsReadyToJoin);
        client.Poll();
        Assert.True(client.JoinRandomRoom("C1 = 2"));
        client.Poll();
        Assert.True(client.CreateRoom(new RoomOptions { Properties = new Dictionary<string, object?> { ["C1"] = 2 } }));
        client.Poll();
        Assert.Equal(["connected", "no match", "joined"], heard);
        Assert.True(client.IsMasterClient);
        Assert.Equal(("Ann", 2), (client.CurrentRoom!.Players[0].Properties["NN"], client.CurrentRoom.Properties["C1"]));
        Assert.True(client.LocalPlayer.ActorNumber > 0 && client.Time > 0);
        Assert.False(string.IsNullOrWhiteSpace(client.Region) || string.IsNullOrWhiteSpace(client.CurrentRoom.Name));

        client.IsMessageQueueRunning = false;
        var view = client.Create("soldier", Vector3.Zero, Quaternion.Identity)!;
        client.Call(view, "All", CallTarget.All);
        client.Call(view, "Master", CallTarget.Master);
        client.SetRoomProperties(new Dictionary<string, object?> { ["C7"] = 1 });
        client.Poll();
        Assert.Equal(["active", "All"], heard.Skip(3));
        client.IsMessageQueueRunning = true;
        client.Poll();
        Assert.Equal(["Master", "C7"], heard.Skip(5));

        client.Disconnect();
        client.Poll();
        Assert.Equal(["returned", "left", "disconnected Requested"], heard.Skip(7));
        Assert.False(client.OfflineMode);
        Assert.Equal(ClientState.Disconnected, client.State);
    }

    /// <summary>As while the window is minimised: alone, a player misses nothing.</summary>
    [Fact]
    public void The_clock_of_an_offline_room_rests_while_the_game_does()
    {
        client.OfflineMode = true;
        client.CreateRoom(new RoomOptions());
        client.Poll();
        var before = client.Time;
        Thread.Sleep(2000);
        client.Poll();
        Assert.InRange(client.Time - before, 0, 1);
    }

    [Fact]
    public void A_callback_that_throws_keeps_nobody_else_from_hearing()
    {
        client.AddTarget(new Thrower());
        client.AddTarget(this);
        client.OfflineMode = true;
        Assert.Throws<InvalidOperationException>(client.Poll);
        Assert.Equal(["connected"], heard);
        client.Poll();
    }

    void IRoomTarget.OnConnectedToMaster() => heard.Add("connected");

    void IRoomTarget.OnJoinRandomFailed(JoinError error, string message) => heard.Add("no match");

    void IRoomTarget.OnJoinedRoom() => heard.Add("joined");

    void IRoomTarget.OnRoomPropertiesChanged(IReadOnlyDictionary<string, object?> changed) => heard.AddRange(changed.Keys);

    void IRoomTarget.OnLeftRoom() => heard.Add("left");

    void IRoomTarget.OnDisconnected(DisconnectCause cause) => heard.Add($"disconnected {cause}");

    IRoomObject? IRoomObjectPool.Take(string template, Vector3 position, Quaternion rotation) => this;

    void IRoomObjectPool.Return(IRoomObject item) => heard.Add("returned");

    void IRoomObject.Activate() => heard.Add("active");

    void IRoomObject.OnRemoteCall(string method, object?[] arguments, Player sender) => heard.Add(method);

    private sealed class Thrower : IRoomTarget
    {
        void IRoomTarget.OnConnectedToMaster() => throw new InvalidOperationException();
    }
}
