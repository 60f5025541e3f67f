using Sixfold.Online.Rooms;
using Sixfold.Online.Wire;

namespace Sixfold.Online.Voice;

/// <summary>
/// One player's connection to a voice room. Recording and playing are the caller's: he pushes what the microphone
/// hears and reads what each player says.
/// </summary>
public sealed class VoiceClient : IRoomTarget, IDisposable
{
    /// <summary>Samples a second, in both directions. The codec in use is silent at 24,000.</summary>
    public const int SampleRate = 48000;

    private const int MaxPlayers = 16;

    private readonly IVoiceTarget target;
    private readonly RoomClient rooms = new(OnlineService.Voice);
    private readonly VoiceEncoder encoder = new();
    private readonly List<VoicePlayer> players = [];
    private string roomName = "";

    public VoiceClient(IVoiceTarget target)
    {
        this.target = target;
        rooms.AddTarget(this);
        rooms.StreamReceived = (sender, packet) => Find(sender)?.Decoder.Add(packet);
    }

    public bool IsConnected => rooms.IsConnected;

    public bool IsInRoom => rooms.State == ClientState.InRoom;

    /// <summary>Null outside a room.</summary>
    public VoicePlayer? LocalPlayer => players.Find(player => player.IsLocal);

    /// <summary>In ascending order of actor numbers, the local player included. Empty outside a room.</summary>
    public IReadOnlyList<VoicePlayer> Players => players;

    /// <summary>While false, what the microphone hears is dropped.</summary>
    public bool IsTransmitting { get; set; }

    /// <inheritdoc cref="RoomClient.CallbackFailed"/>
    public Action<Exception>? CallbackFailed { get => rooms.CallbackFailed; set => rooms.CallbackFailed = value; }

    /// <summary>Connects and joins the room, creating it when there is none. An earlier connection ends first, so this may follow <see cref="Disconnect"/> at once.</summary>
    public void Connect(ServerAddress server, Credentials credentials, string appVersion, string room)
    {
        roomName = room;
        rooms.Disconnect();
        rooms.Connect(new RoomConnection([server], credentials, appVersion));
    }

    public void Disconnect() => rooms.Disconnect();

    /// <summary>Delivers what came in. Once a frame.</summary>
    public void Poll()
    {
        while (encoder.TryTake(out var packet))
            rooms.SendStream(packet);

        rooms.Poll();
    }

    /// <summary>Changes a property of the local player that all members can read. The values are those of rooms.</summary>
    public void SetProperty(string key, object? value) => rooms.SetPlayerProperties(new Dictionary<string, object?> { [key] = value });

    /// <summary>What the microphone heard: mono, any number of samples, on any one thread.</summary>
    public void PushMicrophone(ReadOnlySpan<float> samples)
    {
        if (IsTransmitting && IsInRoom)
            encoder.Push(samples);
    }

    public void Dispose() => rooms.Dispose();

    void IRoomTarget.OnConnectedToMaster()
    {
        rooms.JoinOrCreateRoom(new RoomOptions { Name = roomName, MaxPlayers = MaxPlayers });
        target.OnConnected();
    }

    void IRoomTarget.OnJoinedRoom()
    {
        foreach (var player in rooms.CurrentRoom!.Players)
            Add(player);

        target.OnJoinedRoom();
    }

    void IRoomTarget.OnPlayerEntered(Player player) => target.OnPlayerEntered(Add(player));

    void IRoomTarget.OnPlayerLeft(Player player)
    {
        if (Find(player) is not { } leaver)
            return;

        players.Remove(leaver);
        target.OnPlayerLeft(leaver);
    }

    void IRoomTarget.OnPlayerPropertiesChanged(Player player, IReadOnlyDictionary<string, object?> changed)
    {
        if (Find(player) is { } speaker)
            target.OnPlayerPropertiesChanged(speaker);
    }

    void IRoomTarget.OnLeftRoom() => players.Clear();

    void IRoomTarget.OnDisconnected(DisconnectCause cause) => target.OnDisconnected(cause);

    private VoicePlayer Add(Player player)
    {
        var added = new VoicePlayer(player, player.IsLocal ? encoder : null);
        players.Add(added);
        return added;
    }

    private VoicePlayer? Find(Player player) => players.Find(speaker => speaker.ActorNumber == player.ActorNumber);
}
