namespace Sixfold.Online.Chat;

/// <summary>
/// One player's connection to the chat. Call <see cref="Service"/> every frame; it delivers all callbacks.
/// No operation raises one itself, so a handler may call any of them.
/// </summary>
public sealed class ChatClient(IChatTarget target) : IDisposable
{
    /// <summary>Characters in one line. Longer ones aren't sent.</summary>
    public const int MaxMessageLength = 64 * 1024;

    public ChatState State => ChatState.Uninitialized;

    /// <summary>The backend's player id; blank before the first connect.</summary>
    public string UserId => "";

    /// <inheritdoc cref="Rooms.RoomClient.CallbackFailed"/>
    public Action<Exception>? CallbackFailed { get; set; }

    /// <summary>
    /// Connects and shows the status to friends. Subscriptions, friends and status outlive a broken connection: connecting again restores
    /// them, unless the player is another one. While connected or connecting as the same player it only sets the status.
    /// </summary>
    public void Connect(ServerAddress server, Credentials credentials, string appVersion, int status, string? message = null) => throw Missing(target);

    /// <summary>Delivers what came in. Once a frame.</summary>
    public void Service() => throw Missing(target);

    /// <summary>Joins a channel. Asked for while not connected, it follows once connected.</summary>
    /// <param name="history">How many of the last lines are to come first.</param>
    /// <param name="publishSubscribers">Tell the members who comes and goes; the first to subscribe decides for the channel.</param>
    public void Subscribe(string channel, int history = 0, bool publishSubscribers = true) => throw Missing(target);

    public void Unsubscribe(params IEnumerable<string> channels) => throw Missing(target);

    /// <summary>Says a line in a subscribed channel. It comes back through the channel like everybody's.</summary>
    /// <returns>False when it couldn't be sent; nothing is kept for later.</returns>
    public bool Publish(string channel, string text) => throw Missing(target);

    /// <summary>Says a line to one user. Lost when he is offline.</summary>
    /// <inheritdoc cref="Publish" path="/returns"/>
    public bool SendPrivate(string user, string text) => throw Missing(target);

    /// <summary>Shows a status to everyone who has this user as a friend. 0 means offline and is also what they see when he goes.</summary>
    /// <param name="message">Null leaves the one in force.</param>
    public void SetOnlineStatus(int status, string? message = null) => throw Missing(target);

    /// <summary>Asks for the status of these users, now and whenever it changes. Those offline are answered too.</summary>
    public void AddFriends(params IEnumerable<string> users) => throw Missing(target);

    public void RemoveFriends(params IEnumerable<string> users) => throw Missing(target);

    /// <summary>Connected, and the subscription has been confirmed.</summary>
    public bool CanChatInChannel(string channel) => throw Missing(target);

    /// <summary>Reported by the next <see cref="Service"/>.</summary>
    public void Disconnect() => throw Missing(target);

    public void Dispose()
    {
    }

    private static NotSupportedException Missing(IChatTarget target) => new($"The chat client of {target} can't do this yet.");
}
