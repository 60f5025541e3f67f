using Sixfold.Online.Links;
using Sixfold.Online.Wire;

namespace Sixfold.Online.Chat;

/// <summary>
/// One player's connection to the chat. Call <see cref="Service"/> every frame; it delivers all callbacks.
/// No operation raises one itself, so a handler may call any of them.
/// </summary>
public sealed class ChatClient(IChatTarget target) : IDisposable
{
    /// <summary>Characters in one private line. Longer ones aren't sent.</summary>
    public const int MaxMessageLength = 64 * 1024;

    /// <summary>Characters in one line of a channel, which may have many members. Longer ones aren't sent.</summary>
    public const int MaxLineLength = 1000;

    /// <summary>
    /// A player may say this many lines at once; after that one every <see cref="SecondsBetweenLines"/>. The server drops what comes faster.
    /// </summary>
    public const int LinesAtOnce = 6;
    public const double SecondsBetweenLines = 2;
    public const int MaxChannelName = 100;
    public const int MaxStatusMessage = 500;
    public const int MaxUserId = 64;

    private readonly CallbackGuard guard = new();
    private readonly WireWriter writer = new();
    private readonly Dictionary<string, ChatSubscription> subscriptions = [];
    private readonly HashSet<string> confirmed = [];
    private readonly Dictionary<string, ChatAttendance> attendances = [];
    private readonly HashSet<string> friends = [];

    /// <summary>States passed through since the last dispatch.</summary>
    private readonly Queue<ChatState> unreported = new();
    private ILink? link;

    /// <summary>
    /// The connection before this one. It stays open until the server has accepted the new one, so that the others don't see the player leave.
    /// </summary>
    private ILink? formerLink;
    private MessageHandler? receive;
    private Task closing = Task.CompletedTask;
    private ServerAddress? address;
    private Credentials? credentials;
    private long lastLetter;
    private int lastStatus;
    private string? lastStatusMessage;

    /// <summary>
    /// Private lines, and their characters: a little less than the server takes. Others can make this client answer, and could otherwise get it cut
    /// off by asking a lot.
    /// </summary>
    private FlowMeter letters = new(perSecond: 30, burstSeconds: 25);
    private FlowMeter letterSize = new(perSecond: 31 * 1024, burstSeconds: 8);

    /// <summary>Private lines to strangers, most of which answer them: all together leave the player most of his lines.</summary>
    private FlowMeter lettersToStrangers = new(perSecond: 10, burstSeconds: 25);

    /// <summary>
    /// Private lines of each sender. What he writes may make this client answer, or tell many others, and he would use up its own lines by that.
    /// </summary>
    private readonly FlowMeters<string> lettersOfSender = new(perSecond: 2, burst: 45);

    /// <summary>
    /// Private lines of each sender that make this client write to others. Those hear it at one pace, too, and he would take the player's voice there.
    /// </summary>
    private readonly FlowMeters<string> errandsOfSender = new(perSecond: 0.2, burst: 10);
    private FlowMeter talk = new(1 / SecondsBetweenLines, LinesAtOnce * SecondsBetweenLines);

    public ChatState State { get; private set; }

    /// <summary>The backend's player id; blank before the first connect.</summary>
    public string UserId => credentials?.UserId ?? "";

    /// <inheritdoc cref="Rooms.RoomClient.CallbackFailed"/>
    public Action<Exception>? CallbackFailed { get => guard.Failed; set => guard.Failed = value; }

    /// <summary>
    /// Connects and shows the status to friends. Subscriptions, friends and status outlive a broken connection: connecting again restores
    /// them, unless the player is another one. While connected or connecting by the same login it only sets the status.
    /// </summary>
    public void Connect(ServerAddress server, Credentials credentials, string appVersion, int status, string? message = null)
    {
        if (State is ChatState.Connected or ChatState.Connecting && credentials == this.credentials && server == address)
        {
            SetOnlineStatus(status, message);
            return;
        }

        if (UserId.Length > 0 && credentials.UserId != UserId)
        {
            subscriptions.Clear();
            attendances.Clear();
            friends.Clear();
            lastStatusMessage = null;
        }

        if (link is { State: LinkState.Open } && server == address)
            (formerLink, link) = (link, formerLink);

        CloseLink(ref link);
        this.credentials = credentials;
        address = server;
        lastStatus = status;
        lastStatusMessage = Checked(message) ?? lastStatusMessage;
        link = new UdpLink([server], credentials, OnlineService.Chat, appVersion);
        Become(ChatState.Connecting);
    }

    /// <summary>Delivers what came in. Once a frame.</summary>
    public void Service()
    {
        receive ??= Receive;
        // Read the former connection too: the server counts what arrives there as delivered, and won't send it again.
        formerLink?.Poll(receive);
        link?.Poll(receive);
        if (State == ChatState.Connecting && link is { State: LinkState.Open })
            Begin();
        else if (State == ChatState.Disconnecting || link is { State: LinkState.Closed })
            Finish(State == ChatState.Disconnecting ? DisconnectCause.Requested : link!.Cause);

        for (var left = unreported.Count; left > 0; left--)
        {
            var state = unreported.Dequeue();
            guard.Run(() => target.OnStateChanged(state));
        }

        TellLost();
        guard.ThrowUnheard();
    }

    /// <summary>Joins a channel. Asked for while not connected, it follows once connected.</summary>
    /// <param name="history">How many of the last lines are to come first.</param>
    /// <param name="publishSubscribers">Tell the members who comes and goes; the first to subscribe decides for the channel.</param>
    /// <returns>False when no channel can have this name.</returns>
    public bool Subscribe(string channel, int history = 0, bool publishSubscribers = true)
    {
        if (channel.Length is 0 or > MaxChannelName)
            return false;
        if (subscriptions.ContainsKey(channel))
            return true;

        var subscription = subscriptions[channel] = new ChatSubscription(channel, history, publishSubscribers, 0);
        subscription.Write(writer.Begin((byte)ChatRequest.Subscribe));
        Send();
        return true;
    }

    public void Unsubscribe(params IEnumerable<string> channels)
    {
        var left = channels.Where(subscriptions.Remove).ToArray();
        confirmed.ExceptWith(left);
        foreach (var channel in left)
            attendances.Remove(channel);

        writer.Begin((byte)ChatRequest.Unsubscribe).Texts(left);
        Send();
    }

    /// <summary>These users belong into the channel. Who isn't there for some seconds is reported as gone.</summary>
    public void Expect(string channel, params IEnumerable<string> users)
    {
        if (!subscriptions.ContainsKey(channel))
            return;

        if (!attendances.TryGetValue(channel, out var attendance))
            attendances[channel] = attendance = new ChatAttendance();

        attendance.Expect(users.Where(user => user != UserId));
    }

    /// <summary>Says a line in a subscribed channel. It comes back through the channel like everybody's.</summary>
    /// <returns>False when it couldn't be sent; nothing is kept for later.</returns>
    public bool Publish(string channel, string text)
    {
        if (!CanChatInChannel(channel) || text.Length > MaxLineLength)
            return false;

        writer.Begin((byte)ChatRequest.Publish).String(channel).String(text);
        return Send();
    }

    /// <summary>Counts a line that the player wants to say in a channel.</summary>
    /// <returns>False when the player has to wait, because the server would drop the line.</returns>
    public bool TakeLine() => talk.Take(1);

    /// <summary>
    /// Says a line to one user. It is lost when the user is offline, but only delayed when the user's connection breaks for some seconds.
    /// </summary>
    /// <param name="isStranger">The player has nothing to do with this user, who may only have made his program answer.</param>
    /// <inheritdoc cref="Publish" path="/returns"/>
    public bool SendPrivate(string user, string text, bool isStranger = false)
    {
        if (isStranger && !lettersToStrangers.Take(1))
            return false;

        writer.Begin((byte)ChatRequest.SendPrivate).String(user).String(text);
        return user.Length <= MaxUserId && text.Length <= MaxMessageLength && letters.Take(1) && letterSize.Take(text.Length) && Send();
    }

    /// <summary>Counts a private line that has come in.</summary>
    /// <param name="voices">For how many players the sender speaks.</param>
    /// <returns>False when he writes more than anybody has to say. Whatever he wants is better left undone then.</returns>
    public bool TakeLetter(string sender, int voices = 1) => lettersOfSender.Take(sender, 1.0 / voices);

    /// <summary>Counts a private line that would make this client write to others than its sender.</summary>
    /// <returns>False when he wants that more often than anybody has to.</returns>
    public bool TakeErrand(string sender) => errandsOfSender.Take(sender);

    /// <summary>Shows a status to everyone who has this user as a friend. 0 means offline, which they also see when the user disconnects.</summary>
    /// <param name="message">Null keeps the last message.</param>
    public void SetOnlineStatus(int status, string? message = null)
    {
        lastStatus = status;
        lastStatusMessage = Checked(message) ?? lastStatusMessage;
        writer.Begin((byte)ChatRequest.SetStatus).Int(status).Value(message);
        Send();
    }

    /// <summary>
    /// Asks for the status of these users, now and whenever it changes. Users who are offline are reported too. Asking again for the same user does
    /// nothing.
    /// </summary>
    public void AddFriends(params IEnumerable<string> users)
    {
        var added = users.Where(user => user.Length <= MaxUserId && friends.Add(user)).ToArray();
        if (added.Length == 0)
            return;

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

    /// <summary>Disconnects without a callback, and waits a moment for the server to hear of it.</summary>
    public void Dispose()
    {
        CloseLinks();
        State = ChatState.Disconnected;
        closing.Wait(TimeSpan.FromSeconds(1.5));
    }

    private void Become(ChatState state)
    {
        State = state;
        if (state != ChatState.Connected)
            confirmed.Clear();

        unreported.Enqueue(state);
    }

    /// <summary>Tells the server all that this client holds, so a new connection goes on where the last one broke.</summary>
    private void Begin()
    {
        Become(ChatState.Connected);
        writer.Begin((byte)ChatRequest.Begin).Int(lastStatus).Value(lastStatusMessage).Long(lastLetter).Texts(friends);
        writer.List(subscriptions.Values, (item, subscription) => subscription.Write(item));
        Send();
        CloseLink(ref formerLink);
        guard.Run(target.OnConnected);
    }

    private void Finish(DisconnectCause cause)
    {
        CloseLinks();
        Become(ChatState.Disconnected);
        guard.Run(() => target.OnDisconnected(cause));
    }

    private void CloseLinks()
    {
        CloseLink(ref formerLink);
        CloseLink(ref link);
    }

    private void CloseLink(ref ILink? old)
    {
        if (old is null)
            return;

        closing = Task.WhenAll(closing, old.Close());
        old = null;
    }

    private static string? Checked(string? statusMessage) => statusMessage is not { Length: > MaxStatusMessage }
        ? statusMessage
        : throw new ArgumentException($"A status of {statusMessage.Length} characters is too long.", nameof(statusMessage));

    /// <summary>Reports those who were in a channel before the connection broke and haven't come back to it.</summary>
    private void TellLost()
    {
        if (State != ChatState.Connected)
            return;

        foreach (var (channel, attendance) in attendances)
        {
            if (!attendance.HasLost)
                continue;

            TellLost(channel, attendance.TakeLost());

            // A handler may have left the channel.
            return;
        }
    }

    private void TellLost(string channel, string[] users)
    {
        foreach (var user in users)
            guard.Run(() => target.OnUserUnsubscribed(channel, user, hasLeft: false));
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
                var there = reader.Texts();
                if (!subscriptions.ContainsKey(subscribed))
                    break;

                if (!attendances.TryGetValue(subscribed, out var attendance))
                    attendances[subscribed] = attendance = new ChatAttendance();

                var gone = there.Contains(UserId) ? attendance.TakeGone(there) : [];
                attendance.Begin(there.Where(user => user != UserId));
                TellLost(subscribed, gone);
                if (confirmed.Add(subscribed))
                    target.OnSubscribed(subscribed, there);

                break;
            case ChatNotice.Message:
                ReceiveLine(reader.String(), new ChatLine(reader.Long(), reader.String(), reader.String()));
                break;
            case ChatNotice.PrivateMessage:
                var (sender, line, peer, letter) = (reader.String(), reader.String(), reader.String(), reader.Long());
                lastLetter = letter == 0 ? lastLetter : letter;
                target.OnPrivateMessage(sender, line, $"{UserId}:{peer}");
                break;
            case ChatNotice.Status:
                var user = reader.String();
                var status = reader.Int();
                var text = reader.Value() as string;
                target.OnStatusUpdate(user, status, text is not null, text);
                break;
            case ChatNotice.UserSubscribed:
                var (entered, newcomer) = (reader.String(), reader.String());
                attendances.GetValueOrDefault(entered)?.Enter(newcomer);
                target.OnUserSubscribed(entered, newcomer);
                break;
            case ChatNotice.UserUnsubscribed:
                var (left, leaver) = (reader.String(), reader.String());
                attendances.GetValueOrDefault(left)?.Leave(leaver);
                target.OnUserUnsubscribed(left, leaver, reader.Bool());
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
