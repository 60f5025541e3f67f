namespace Sixfold.Online.Chat;

/// <summary>Hears what happens to a <see cref="ChatClient"/>, always from inside <see cref="ChatClient.Service"/>.</summary>
public interface IChatTarget
{
    void OnConnected() { }

    void OnDisconnected(DisconnectCause cause) { }

    void OnStateChanged(ChatState state) { }

    /// <summary>
    /// Lines of a channel, oldest first, this client's own included. After subscribing, the last lines said before arrive in the same way.
    /// </summary>
    void OnMessages(string channel, IReadOnlyList<string> senders, IReadOnlyList<string> messages) { }

    /// <summary>Also called with the echo of what this client sent.</summary>
    /// <param name="channel">"own id:peer's id".</param>
    void OnPrivateMessage(string sender, string message, string channel) { }

    /// <summary>A friend's status.</summary>
    /// <param name="hasMessage">False when the friend's last message stays in force.</param>
    void OnStatusUpdate(string user, int status, bool hasMessage, string? message) { }

    /// <summary>This client is in the channel now and may publish.</summary>
    /// <param name="before">
    /// Who was there before, in the order in which they came. After a short break this client is among them: nobody has missed him.
    /// </param>
    void OnSubscribed(string channel, IReadOnlyList<string> before) { }

    void OnUserSubscribed(string channel, string user) { }

    /// <summary>A user is gone from a channel.</summary>
    /// <param name="hasLeft">He unsubscribed or disconnected. Otherwise his connection has been broken for some seconds.</param>
    void OnUserUnsubscribed(string channel, string user, bool hasLeft) { }
}
