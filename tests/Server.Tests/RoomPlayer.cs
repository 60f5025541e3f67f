using System.Numerics;
using Sixfold.Online;
using Sixfold.Online.Rooms;

namespace Sixfold.Server.Tests;

/// <summary>A room client that writes down what it hears, and makes objects that do the same.</summary>
internal sealed class RoomPlayer : IRoomTarget, IRoomObjectPool, IDisposable
{
    private readonly TestServer server;
    private readonly Credentials credentials;

    public RoomPlayer(TestServer server, string device)
    {
        this.server = server;
        credentials = server.LogIn(device);
        Client.Pool = this;
        Client.AddTarget(this);
    }

    public RoomClient Client { get; } = new();

    /// <summary>Everything heard, in order.</summary>
    public List<string> Heard { get; } = [];

    public List<object?[]> Arguments { get; } = [];

    public List<Item> Items { get; } = [];

    public Action<string>? OnHeard { get; set; }

    public RoomPlayer Connect(string version = "1", ServerAddress? by = null)
    {
        Client.Connect(new RoomConnection([by ?? server.Server.Address], credentials, version));
        Wait.Until(() => Client.IsReadyToJoin, Client.Poll);
        return this;
    }

    public RoomPlayer Create(string name, params (string Key, object? Value)[] properties)
    {
        Client.CreateRoom(new RoomOptions { Name = name, Properties = properties.ToDictionary(), LobbyProperties = [.. properties.Select(property => property.Key)] });
        return Enter();
    }

    public RoomPlayer Join(string name)
    {
        Client.JoinRoom(name);
        return Enter();
    }

    public void Dispose() => Client.Dispose();

    public void Hear(string text)
    {
        Heard.Add(text);
        OnHeard?.Invoke(text);
    }

    void IRoomTarget.OnConnectedToMaster() => Hear("connected");

    void IRoomTarget.OnDisconnected(DisconnectCause cause) => Hear($"disconnected {cause}");

    void IRoomTarget.OnJoinedRoom() => Hear("joined");

    void IRoomTarget.OnJoinRandomFailed(JoinError error, string message) => Hear($"no match {error}");

    void IRoomTarget.OnJoinRoomFailed(JoinError error, string message) => Hear($"no join {error}");

    void IRoomTarget.OnCreateRoomFailed(JoinError error, string message) => Hear($"no room {error}");

    void IRoomTarget.OnLeftRoom() => Hear("left");

    void IRoomTarget.OnPlayerEntered(Player player) => Hear($"entered {player.ActorNumber}");

    void IRoomTarget.OnPlayerLeft(Player player) => Hear($"gone {player.ActorNumber}, master {Client.CurrentRoom!.Master!.ActorNumber}");

    void IRoomTarget.OnMasterSwitched(Player newMaster) => Hear($"master {newMaster.ActorNumber}");

    void IRoomTarget.OnRoomPropertiesChanged(IReadOnlyDictionary<string, object?> changed) => Hear($"room {string.Join(' ', changed.Select(change => $"{change.Key}={change.Value}"))}");

    void IRoomTarget.OnEvent(byte code, object? content, Player sender) => Hear($"event {code} {content} from {sender.ActorNumber}");

    IRoomObject? IRoomObjectPool.Take(string template, Vector3 position, Quaternion rotation)
    {
        if (template == "unknown")
            return null;

        var item = new Item(this);
        Items.Add(item);
        return item;
    }

    void IRoomObjectPool.Return(IRoomObject item)
    {
        Assert.Null(item.View);
        Items.Remove((Item)item);
        Hear("returned");
    }

    /// <summary>The level is there at once.</summary>
    private RoomPlayer Enter()
    {
        Wait.Until(() => Client.State == ClientState.InRoom, Client.Poll);
        Client.IsMessageQueueRunning = true;
        return this;
    }

    internal sealed class Item(RoomPlayer player) : IRoomObject
    {
        public RoomView? View { get; set; }

        public void Activate() => player.Hear($"object {View!.Template} {string.Join(' ', View.Data)}");

        public void OnRemoteCall(string method, object?[] arguments, Player sender)
        {
            player.Arguments.Add(arguments);
            player.Hear($"call {method} {string.Join(' ', arguments)} from {sender.ActorNumber}");
        }
    }
}
