using Sixfold.Online.Links;
using Sixfold.Online.Wire;

namespace Sixfold.Online.Chat;

/// <summary>
/// One player's connection to the chat. Call <see cref="Service"/> every frame; it delivers all callbacks.
/// No operation raises one itself, so a handler may call any of them.
/// </summary>
public sealed class ChatClient(IChatTarget target) : IDisposable
{
    /// <summary>Characters in one line. Longer ones aren't sent.</summary>
    public const int MaxMessageLength = 64 * 1024;

    private readonly CallbackGuard guard = new();
    private readonly WireWriter writer = new();
    private readonly Dictionary<string, ChatSubscription> subscriptions = [];
    private readonly HashSet<string> confirmed = [];
    private readonly HashSet<string> friends = [];

    /// <summary>States passed through since the last dispatch.</summary>
    private readonly Queue<ChatState> unreported = new();
    private ILink? link;
    private MessageHandler? receive;
    private Task closing = Task.CompletedTask;
    private ServerAddress? address;
    private int lastStatus;
    private string? lastStatusMessage;

    public ChatState State { get; private set; }

    /// <summary>The backend's player id; blank before the first connect.</summary>
    public string UserId { get; private set; } = "";

    /// <inheritdoc cref="Rooms.RoomClient.CallbackFailed"/>
    public Action<Exception>? CallbackFailed { get => guard.Failed; set => guard.Failed = value; }

    /// <summary>
    /// Connects and shows the status to friends. Subscriptions, friends and status outlive a broken connection: connecting again restores
    /// them, unless the player is another one. While connected or connecting as the same player it only sets the status.
    /// </summary>
    public void Connect(ServerAddress server, Credentials credentials, string appVersion, int status, string? message = null)
    {
        if (State is ChatState.Connected or ChatState.Connecting && credentials.UserId == UserId && server == address)
        {
            SetOnlineStatus(status, message);
            return;
        }

        if (UserId.Length > 0 && credentials.UserId != UserId)
        {
            subscriptions.Clear();
            friends.Clear();
            lastStatusMessage = null;
        }

        CloseLink();
        UserId = credentials.UserId;
        address = server;
        lastStatus = status;
        lastStatusMessage = message ?? lastStatusMessage;
        link = new UdpLink([server], credentials, OnlineService.Chat, appVersion);
        Become(ChatState.Connecting);
    }

    /// <summary>Delivers what came in. Once a frame.</summary>
    public void Service()
    {
        link?.Poll(receive ??= Receive);
        if (State == ChatState.Connecting && link is { State: LinkState.Open })
            Begin();
        else if (State == ChatState.Disconnecting || link is { State: LinkState.Closed })
            Finish(State == ChatState.Disconnecting ? DisconnectCause.Requested : link!.Cause);

        for (var left = unreported.Count; left > 0; left--)
        {
            var state = unreported.Dequeue();
            guard.Run(() => target.OnStateChanged(state));
        }

        guard.ThrowUnheard();
    }

    /// <summary>Joins a channel. Asked for while not connected, it follows once connected.</summary>
    /// <param name="history">How many of the last lines are to come first.</param>
    /// <param name="publishSubscribers">Tell the members who comes and goes; the first to subscribe decides for the channel.</param>
    public void Subscribe(string channel, int history = 0, bool publishSubscribers = true)
    {
        if (subscriptions.ContainsKey(channel))
            return;

        var subscription = subscriptions[channel] = new ChatSubscription(channel, history, publishSubscribers, 0);
        subscription.Write(writer.Begin((byte)ChatRequest.Subscribe));
        Send();
    }

    public void Unsubscribe(params IEnumerable<string> channels)
    {
        var left = channels.Where(subscriptions.Remove).ToArray();
        confirmed.ExceptWith(left);
        writer.Begin((byte)ChatRequest.Unsubscribe).Texts(left);
        Send();
    }

    /// <summary>Says a line in a subscribed channel. It comes back through the channel like everybody's.</summary>
    /// <returns>False when it couldn't be sent; nothing is kept for later.</returns>
    public bool Publish(string channel, string text)
    {
        if (!CanChatInChannel(channel) || text.Length > MaxMessageLength)
            return false;

        writer.Begin((byte)ChatRequest.Publish).String(channel).String(text);
        return Send();
    }

    /// <summary>Says a line to one user. Lost when he is offline.</summary>
    /// <inheritdoc cref="Publish" path="/returns"/>
    public bool SendPrivate(string user, string text)
    {
        writer.Begin((byte)ChatRequest.SendPrivate).String(user).String(text);
        return text.Length <= MaxMessageLength && Send();
    }

    /// <summary>Shows a status to everyone who has this user as a friend. 0 means offline and is also what they see when he goes.</summary>
    /// <param name="message">Null leaves the one in force.</param>
    public void SetOnlineStatus(int status, string? message = null)
    {
        lastStatus = status;
        lastStatusMessage = message ?? lastStatusMessage;
        writer.Begin((byte)ChatRequest.SetStatus).Int(status).Value(message);
        Send();
    }

    /// <summary>Asks for the status of these users, now and whenever it changes. Those offline are answered too.</summary>
    public void AddFriends(params IEnumerable<string> users)
    {
        var added = users.ToArray();
        friends.UnionWith(added);
        writer.Begin((byte)ChatRequest.AddFriends).Texts(added);
        Send();
    }

    public void RemoveFriends(params IEnumerable<string> users)
    {
        var removed = users.ToArray();
        friends.ExceptWith(removed);
        writer.Begin((byte)ChatRequest.RemoveFriends).Texts(removed);
        Send();
    }

    /// <summary>Connected, and the subscription has been confirmed.</summary>
    public bool CanChatInChannel(string channel) => State == ChatState.Connected && confirmed.Contains(channel);

    /// <summary>Reported by the next <see cref="Service"/>.</summary>
    public void Disconnect()
    {
        if (State is ChatState.Connecting or ChatState.Connected)
            Become(ChatState.Disconnecting);
    }

    /// <summary>Leaves without a callback, and waits a moment for the server to hear of it.</summary>
    public void Dispose()
    {
        CloseLink();
        State = ChatState.Disconnected;
        closing.Wait(TimeSpan.FromSeconds(1.5));
    }

    private void Become(ChatState state)
    {
        State = state;
        unreported.Enqueue(state);
    }

    /// <summary>Tells the server all that this client holds, so a new connection goes on where the last one broke.</summary>
    private void Begin()
    {
        Become(ChatState.Connected);
        writer.Begin((byte)ChatRequest.Begin).Int(lastStatus).Value(lastStatusMessage).Texts(friends);
        writer.List(subscriptions.Values, (item, subscription) => subscription.Write(item));
        Send();
        guard.Run(target.OnConnected);
    }

    private void Finish(DisconnectCause cause)
    {
        CloseLink();
        Become(ChatState.Disconnected);
        guard.Run(() => target.OnDisconnected(cause));
    }

    private void CloseLink()
    {
        closing = Task.WhenAll(closing, link?.Close() ?? Task.CompletedTask);
        link = null;
        confirmed.Clear();
    }

    private bool Send()
    {
        if (State != ChatState.Connected)
            return false;

        link!.Send(writer.Written);
        return true;
    }

    private void Receive(ReadOnlySpan<byte> message)
    {
        if (State == ChatState.Disconnecting)
            return;

        try
        {
            Deliver(message);
        }
        catch (Exception exception)
        {
            guard.Report(exception);
        }
    }

    private void Deliver(ReadOnlySpan<byte> message)
    {
        var reader = new WireReader(message);
        switch ((ChatNotice)reader.Byte())
        {
            case ChatNotice.Subscribed:
                var subscribed = reader.String();
                if (subscriptions.ContainsKey(subscribed) && confirmed.Add(subscribed))
                    target.OnSubscribed(subscribed);

                break;
            case ChatNotice.Message:
                ReceiveLine(reader.String(), new ChatLine(reader.Long(), reader.String(), reader.String()));
                break;
            case ChatNotice.PrivateMessage:
                target.OnPrivateMessage(reader.String(), reader.String(), $"{UserId}:{reader.String()}");
                break;
            case ChatNotice.Status:
                var user = reader.String();
                var status = reader.Int();
                var text = reader.Value() as string;
                target.OnStatusUpdate(user, status, text is not null, text);
                break;
            case ChatNotice.UserSubscribed:
                target.OnUserSubscribed(reader.String(), reader.String());
                break;
            case ChatNotice.UserUnsubscribed:
                target.OnUserUnsubscribed(reader.String(), reader.String());
                break;
        }
    }

    private void ReceiveLine(string channel, ChatLine line)
    {
        if (!subscriptions.TryGetValue(channel, out var subscription))
            return;

        subscriptions[channel] = subscription with { LastId = line.Id };
        target.OnMessages(channel, [line.Sender], [line.Text]);
    }
}
