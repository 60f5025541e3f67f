using System.Collections.Concurrent;
using Sixfold.Online.Rooms;
using Sixfold.Online.Wire;

namespace Sixfold.Online.Voice;

/// <summary>
/// One player's connection to a voice room. The caller does the recording and playing: it passes on what the microphone hears, and reads what each
/// player says. Both go on, in threads of their own, while the caller is too busy to poll.
/// </summary>
public sealed class VoiceClient : IRoomTarget, IDisposable
{
    /// <summary>Samples a second, in both directions. The codec in use is silent at 24,000.</summary>
    public const int SampleRate = 48000;

    private const int MaxPlayers = 16;

    /// <summary>Milliseconds between two looks at what came in.</summary>
    private const int Pace = 5;

    private readonly IVoiceTarget target;
    private readonly CallbackGuard guard = new();

    /// <summary>Held by every thread that uses the connection: its own, the microphone's and the caller's.</summary>
    private readonly Lock gate = new();
    private readonly RoomClient rooms = new(OnlineService.Voice);
    private readonly AutoResetEvent wake = new(false);
    private readonly Thread server;

    /// <summary>The players who are heard; <see cref="players"/> are those that the caller has been told of.</summary>
    private readonly List<VoicePlayer> present = [];
    private readonly List<VoicePlayer> players = [];
    private readonly ConcurrentQueue<(int Connection, Action Tell)> news = new();
    private readonly VoiceEncoder encoder;
    private string roomName = "";
    private volatile bool isOver;

    /// <summary>Counts the calls of <see cref="Connect"/> and <see cref="Disconnect"/>: what is told of an earlier connection is no news.</summary>
    private int connection;

    public VoiceClient(IVoiceTarget target)
    {
        this.target = target;
        encoder = new VoiceEncoder(Send);
        rooms.AddTarget(this);
        rooms.CallbackFailed = exception => Tell(() => guard.Report(exception));
        rooms.StreamReceived = (sender, packet) => Find(present, sender)?.Decoder.Add(packet);
        server = new Thread(Serve) { Name = "Voice", IsBackground = true, Priority = ThreadPriority.AboveNormal };
        server.Start();
    }

    public bool IsConnected
    {
        get
        {
            lock (gate)
                return rooms.IsConnected;
        }
    }

    /// <summary>Null outside a room.</summary>
    public VoicePlayer? LocalPlayer => players.Find(static player => player.IsLocal);

    /// <summary>In ascending order of actor numbers, the local player included. Empty outside a room.</summary>
    public IReadOnlyList<VoicePlayer> Players => players;

    /// <summary>While false, what the microphone hears is dropped.</summary>
    public bool IsTransmitting { get; set; }

    /// <summary>
    /// Mean loudness, of 1, of all that the player hears at the moment. What comes back of it from his loudspeakers isn't taken for his voice.
    /// </summary>
    public float Playing { get; set; }

    /// <inheritdoc cref="RoomClient.CallbackFailed"/>
    public Action<Exception>? CallbackFailed { get => guard.Failed; set => guard.Failed = value; }

    /// <summary>Connects and joins the room, creating it when there is none. An earlier connection ends first, so this may follow <see cref="Disconnect"/> at once.</summary>
    public void Connect(ServerAddress server, Credentials credentials, string appVersion, string room)
    {
        lock (gate)
        {
            Disconnect();
            roomName = room;
            rooms.Connect(new RoomConnection([server], credentials, appVersion));
        }

        wake.Set();
    }

    /// <summary>At once as far as the caller can tell. Nothing is reported.</summary>
    public void Disconnect()
    {
        lock (gate)
        {
            connection++;
            rooms.Disconnect();
        }

        players.Clear();
    }

    /// <summary>Tells the target what happened. Once a frame.</summary>
    public void Poll()
    {
        while (news.TryDequeue(out var told))
            if (told.Connection == connection)
                guard.Run(told.Tell);

        guard.ThrowUnheard();
    }

    /// <summary>Changes a property of the local player that all members can read. The values are those of rooms.</summary>
    public void SetProperty(string key, object? value)
    {
        lock (gate)
            rooms.SetPlayerProperties(new Dictionary<string, object?> { [key] = value });
    }

    /// <summary>What the microphone heard: mono, any number of samples, on any one thread.</summary>
    public void PushMicrophone(ReadOnlySpan<short> samples)
    {
        if (IsTransmitting)
            encoder.Push(samples, Playing);
    }

    public void Dispose()
    {
        isOver = true;
        wake.Set();
        server.Join();
        rooms.Dispose();
        wake.Dispose();
    }

    void IRoomTarget.OnConnectedToMaster()
    {
        rooms.JoinOrCreateRoom(new RoomOptions { Name = roomName, MaxPlayers = MaxPlayers, IsVisible = false });
        Tell(target.OnConnected);
    }

    void IRoomTarget.OnJoinedRoom()
    {
        VoicePlayer[] all = [.. rooms.CurrentRoom!.Players.Select(Meet)];
        Tell(() =>
        {
            players.AddRange(all);
            target.OnJoinedRoom();
        });
    }

    void IRoomTarget.OnCreateRoomFailed(JoinError error, string message) => Tell(() => target.OnJoinFailed(error));

    void IRoomTarget.OnPlayerEntered(Player player)
    {
        var newcomer = Meet(player);
        Tell(() =>
        {
            players.Add(newcomer);
            target.OnPlayerEntered(newcomer);
        });
    }

    void IRoomTarget.OnPlayerLeft(Player player)
    {
        if (Find(present, player) is not { } leaver)
            return;

        present.Remove(leaver);
        Tell(() =>
        {
            players.Remove(leaver);
            target.OnPlayerLeft(leaver);
        });
    }

    void IRoomTarget.OnLeftRoom() => present.Clear();

    void IRoomTarget.OnDisconnected(DisconnectCause cause)
    {
        if (cause == DisconnectCause.Requested)
            return;

        Tell(() =>
        {
            players.Clear();
            target.OnDisconnected(cause);
        });
    }

    private static VoicePlayer? Find(List<VoicePlayer> among, Player player) => among.Find(speaker => speaker.ActorNumber == player.ActorNumber);

    private void Serve()
    {
        while (!isOver)
        {
            bool isIdle;
            lock (gate)
            {
                try
                {
                    rooms.Poll();
                }
                catch (Exception exception)
                {
                    Tell(() => guard.Report(exception));
                }

                isIdle = rooms.State == ClientState.Disconnected;
            }

            wake.WaitOne(isIdle ? Timeout.Infinite : Pace);
        }
    }

    /// <summary>On the microphone's thread.</summary>
    private void Send(ReadOnlySpan<byte> packet)
    {
        lock (gate)
        {
            rooms.SendStream(packet);
            rooms.Flush();
        }
    }

    private void Tell(Action tell) => news.Enqueue((connection, tell));

    private VoicePlayer Meet(Player player)
    {
        var met = new VoicePlayer(player, player.IsLocal ? encoder : null, gate);
        present.Add(met);
        return met;
    }
}
