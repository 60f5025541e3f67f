using Sixfold.Online.Links;
using Sixfold.Online.Wire;

namespace Sixfold.Online.Chat;

/// <summary>
/// Users who can talk to each other, their channels and who watches whose status. Its hub calls it from one thread at a time, so all
/// members of a channel read its lines in one order. Everything that a request makes it send goes through <see cref="Answer"/> and <see
/// cref="Announce"/>, which count it against the user who asked.
/// </summary>
internal sealed class ChatSpace(ChatLimits limits)
{
    /// <summary>Friends or channels that one request names.</summary>
    public const int MostItems = 1000;

    /// <summary>A client may keep the channel of every match of a long day.</summary>
    private const int MaxChannelsPerUser = MostItems;
    private const int MaxFriends = MostItems;

    /// <summary>Empty channels remembered at once; beyond that the one that has been empty longest is forgotten.</summary>
    private const int MaxEmptyChannels = 500;

    /// <summary>Milliseconds in which a broken connection may come back before anyone hears of it.</summary>
    private const long BreakTime = 5000;

    /// <summary>Milliseconds for which an empty channel remembers what was said.</summary>
    private const long MemoryTime = 10 * 60_000;

    private readonly Dictionary<string, ChatUser> users = [];
    private readonly Dictionary<string, ChatChannel> channels = [];
    private readonly Dictionary<string, HashSet<ChatUser>> watchers = [];
    private readonly WireWriter writer = new();

    public bool IsEmpty => users.Count == 0 && channels.Count == 0;

    /// <returns>False when the request has to wait. Nothing has changed then.</returns>
    public bool Begin(HubPeer peer, ref WireReader reader)
    {
        var (status, message, lastLetter) = (reader.Int(), ReadStatusMessage(ref reader), reader.Long());
        var friends = reader.Texts().Distinct().ToList();
        var wanted = reader.List(ChatSubscription.Read).DistinctBy(static subscription => subscription.Channel).ToList();
        users.TryGetValue(peer.UserId, out var user);
        if (!Affords(peer, [NewsOf(peer.UserId, message), (1, user?.Letters.Size ?? 0), .. friends.Select(StatusOf), .. wanted.SelectMany(EntryInto)]))
            return false;

        if (user is null)
            users[peer.UserId] = user = new ChatUser(peer.UserId);

        peer.Seat = user;
        user.Peer = peer;
        SetStatus(user, status, message);
        limits.Pay(user, user.Letters.Size);
        user.Letters.Begin(peer, lastLetter);
        foreach (var friend in user.Friends.ToArray())
            Unwatch(user, friend);

        Watch(user, friends);
        foreach (var channel in user.Channels.ExceptBy(wanted.Select(static subscription => subscription.Channel), static channel => channel.Name).ToArray())
            Unsubscribe(user, channel, hasLeft: true);

        foreach (var subscription in wanted)
            Subscribe(user, subscription);

        return true;
    }

    /// <inheritdoc cref="Begin" path="/returns"/>
    public bool Receive(ChatUser user, ChatRequest request, ref WireReader reader)
    {
        var peer = user.Peer!;
        switch (request)
        {
            case ChatRequest.Subscribe:
                var wanted = ChatSubscription.Read(ref reader);
                if (!Affords(peer, EntryInto(wanted)))
                    return false;

                Subscribe(user, wanted);
                break;
            case ChatRequest.Unsubscribe:
                foreach (var name in reader.Texts())
                {
                    if (channels.TryGetValue(name, out var left) && user.Channels.Contains(left))
                        Unsubscribe(user, left, hasLeft: true);
                }

                break;
            case ChatRequest.Publish:
                var channelName = reader.String();
                var text = ReadText(ref reader, ChatClient.MaxLineLength);
                if (!channels.TryGetValue(channelName, out var channel) || !user.Channels.Contains(channel))
                    break;

                if (!Affords(peer, [(channel.Users.Count, text.Length)]))
                    return false;

                if (limits.MaySay(user))
                    Publish(user, channel, text);

                break;
            case ChatRequest.SendPrivate:
                var receiver = ReadText(ref reader, ChatClient.MaxUserId);
                text = ReadText(ref reader, ChatClient.MaxMessageLength);
                if (!Affords(peer, [(2, text.Length)]))
                    return false;

                SendPrivate(user, receiver, text);
                break;
            case ChatRequest.SetStatus:
                var (status, message) = (reader.Int(), ReadStatusMessage(ref reader));
                if (!Affords(peer, [NewsOf(user.Id, message)]))
                    return false;

                SetStatus(user, status, message);
                break;
            case ChatRequest.AddFriends:
                var friends = reader.Texts();
                if (!Affords(peer, friends.Select(StatusOf)))
                    return false;

                Watch(user, friends);
                break;
            case ChatRequest.RemoveFriends:
                foreach (var friend in reader.Texts())
                    Unwatch(user, friend);

                break;
            default:
                throw new WireException($"Unknown request {request}.");
        }

        return true;
    }

    public void Leave(ChatUser user, bool onPurpose)
    {
        user.Peer = null;
        user.BrokenSince = OnlineClock.Milliseconds;
        if (onPurpose)
            Remove(user, hasLeft: true);
    }

    public void Tick()
    {
        var now = OnlineClock.Milliseconds;
        foreach (var user in users.Values.Where(user => user.Peer is null && now - user.BrokenSince > BreakTime).ToArray())
            Remove(user, hasLeft: false);

        foreach (var user in users.Values)
            user.Letters.SendWaiting(user.Peer);

        var empty = channels.Values.Where(channel => channel.Users.Count == 0).OrderByDescending(channel => channel.EmptySince).ToArray();
        for (var i = 0; i < empty.Length; i++)
        {
            if (i >= MaxEmptyChannels || now - empty[i].EmptySince > MemoryTime || !empty[i].HasLines)
                channels.Remove(empty[i].Name);
        }
    }

    /// <param name="sendings">How many messages of which length.</param>
    private static bool Affords(HubPeer peer, IEnumerable<(int Count, int Length)> sendings)
    {
        var (messages, bytes) = (0, 0L);
        foreach (var (count, length) in sendings)
        {
            messages += count;
            bytes += (long)count * length;
        }

        return peer.Affords(messages, bytes);
    }

    /// <summary>What a new status of this user makes the chat send.</summary>
    private (int Count, int Length) NewsOf(string user, string? message) => (watchers.GetValueOrDefault(user)?.Count ?? 0, message?.Length ?? 0);

    private (int Count, int Length) StatusOf(string friend) => (1, users.GetValueOrDefault(friend)?.StatusMessage?.Length ?? 0);

    /// <summary>
    /// What entering a channel makes the chat send. It includes the news of the user's leaving: nobody can be kept from leaving, so it is
    /// counted beforehand.
    /// </summary>
    private IEnumerable<(int Count, int Length)> EntryInto(ChatSubscription wanted) => channels.TryGetValue(wanted.Channel, out var channel)
        ? channel.After(wanted.LastId, wanted.History).Select(line => (1, line.Text.Length)).Append((1 + 2 * channel.Users.Count, ChatClient.MaxUserId))
        : [(1, 0)];

    private static string? ReadStatusMessage(ref WireReader reader) => reader.Value() switch
    {
        null => null,
        string { Length: <= ChatClient.MaxStatusMessage } message => message,
        _ => throw new WireException("No status says that."),
    };

    private static string ReadText(ref WireReader reader, int longest)
    {
        var text = reader.String();
        return text.Length <= longest ? text : throw new WireException("Nobody says that much.");
    }

    /// <inheritdoc cref="IChatTarget.OnUserUnsubscribed" path="/param"/>
    private void Remove(ChatUser user, bool hasLeft)
    {
        users.Remove(user.Id);
        foreach (var channel in user.Channels.ToArray())
            Unsubscribe(user, channel, hasLeft);

        foreach (var friend in user.Friends.ToArray())
            Unwatch(user, friend);

        SetStatus(user, 0, null);
    }

    private void Subscribe(ChatUser user, ChatSubscription wanted)
    {
        if (wanted.Channel.Length is 0 or > ChatClient.MaxChannelName || user.Channels.Count >= MaxChannelsPerUser)
            throw new WireException("No honest client listens to that.");

        if (!channels.TryGetValue(wanted.Channel, out var channel))
            channels[wanted.Channel] = channel = new ChatChannel(wanted.Channel, wanted.PublishSubscribers);

        Answer(user, writer.Begin((byte)ChatNotice.Subscribed).String(channel.Name)
            .List(channel.PublishSubscribers ? channel.Users : [], static (item, member) => item.String(member.Id)));

        // Send each line by itself: all together may be longer than a message can be.
        foreach (var line in channel.After(wanted.LastId, wanted.History))
            Answer(user, WriteLine(channel, line));

        if (!user.Channels.Add(channel))
            return;

        if (channel.PublishSubscribers)
            Announce(user, channel.Users, writer.Begin((byte)ChatNotice.UserSubscribed).String(channel.Name).String(user.Id));

        channel.Users.Add(user);
    }

    private void Unsubscribe(ChatUser user, ChatChannel channel, bool hasLeft)
    {
        user.Channels.Remove(channel);
        channel.Users.Remove(user);
        channel.EmptySince = OnlineClock.Milliseconds;
        if (channel.PublishSubscribers)
            Announce(user, channel.Users, writer.Begin((byte)ChatNotice.UserUnsubscribed).String(channel.Name).String(user.Id).Bool(hasLeft));
    }

    private void Publish(ChatUser user, ChatChannel channel, string text)
    {
        var line = channel.Add(user.Id, text);
        limits.Remember(channel, line);
        Announce(null, channel.Users, WriteLine(channel, line));
    }

    /// <summary>The sender gets an echo, even if the receiver is offline.</summary>
    private void SendPrivate(ChatUser sender, string receiver, string text)
    {
        limits.PayLetter(sender, text.Length);
        if (users.TryGetValue(receiver, out var user))
            user.Letters.Send(user.Peer, sender.Peer!, text.Length, id => WritePrivate(sender.Id, text, sender.Id, id).Written);

        Answer(sender, WritePrivate(sender.Id, text, receiver, id: 0));
    }

    /// <param name="message">Null keeps the last message.</param>
    private void SetStatus(ChatUser user, int status, string? message)
    {
        user.Status = status;
        user.StatusMessage = message ?? user.StatusMessage;
        if (watchers.TryGetValue(user.Id, out var watching))
            Announce(user, watching, WriteStatus(user.Id, status, message));
    }

    private void Watch(ChatUser user, List<string> friends)
    {
        foreach (var friend in friends)
        {
            if (!user.Friends.Add(friend))
                continue;

            if (friend.Length > ChatClient.MaxUserId || user.Friends.Count > MaxFriends)
                throw new WireException("Nobody has that many friends.");

            if (!watchers.TryGetValue(friend, out var watching))
                watchers[friend] = watching = [];

            watching.Add(user);
            var known = users.GetValueOrDefault(friend);
            Answer(user, WriteStatus(friend, known?.Status ?? 0, known?.StatusMessage));
        }
    }

    private void Unwatch(ChatUser user, string friend)
    {
        user.Friends.Remove(friend);
        if (watchers.TryGetValue(friend, out var watching) && watching.Remove(user) && watching.Count == 0)
            watchers.Remove(friend);
    }

    private WireWriter WriteStatus(string user, int status, string? message) =>
        writer.Begin((byte)ChatNotice.Status).String(user).Int(status).Value(message);

    private WireWriter WriteLine(ChatChannel channel, ChatLine line) =>
        writer.Begin((byte)ChatNotice.Message).String(channel.Name).Long(line.Id).String(line.Sender).String(line.Text);

    /// <param name="peer">The other one of the two, as seen by the client that gets this message.</param>
    /// <param name="id">0 for an echo.</param>
    private WireWriter WritePrivate(string sender, string text, string peer, long id) =>
        writer.Begin((byte)ChatNotice.PrivateMessage).String(sender).String(text).String(peer).Long(id);

    private void Answer(ChatUser user, WireWriter message)
    {
        limits.Pay(user, message.Length);
        user.Peer!.Send(message.Written);
    }

    /// <param name="by">The user whose request causes it. Null for a line, which is counted by <see cref="ChatLimits.MaySay"/>.</param>
    private void Announce(ChatUser? by, IReadOnlyCollection<ChatUser> listeners, WireWriter message)
    {
        if (by is not null && listeners.Count > 0)
            limits.PayAnnouncement(by);

        foreach (var listener in listeners)
            listener.Peer?.Send(message.Written);
    }
}
