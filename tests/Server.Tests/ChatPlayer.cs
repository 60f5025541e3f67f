using Sixfold.Online;
using Sixfold.Online.Chat;

namespace Sixfold.Server.Tests;

/// <summary>A chat client that writes down what it hears.</summary>
internal sealed class ChatPlayer : IChatTarget, IDisposable
{
    private readonly TestServer server;
    private readonly Dictionary<string, List<string>> lines = [];

    public ChatPlayer(TestServer server, string device)
    {
        this.server = server;
        Credentials = server.LogIn(device);
        Client = new ChatClient(this);
    }

    public Credentials Credentials { get; set; }

    public string Id => Credentials.UserId;

    public ChatClient Client { get; }

    public List<string> Heard { get; } = [];

    public Action<string>? OnHeard { get; set; }

    public List<string> Lines(string channel) => lines.TryGetValue(channel, out var said) ? said : lines[channel] = [];

    public ChatPlayer Connect(ServerAddress? by = null)
    {
        Client.Connect(by ?? server.Server.Address, Credentials, "1", 2);
        Wait.Until(() => Client.State == ChatState.Connected, Client.Service);
        // Once this is answered, the others can reach the player, too.
        Client.Subscribe($"present {Id}");
        Wait.Until(() => Client.CanChatInChannel($"present {Id}"), Client.Service);
        return this;
    }

    public void Dispose() => Client.Dispose();

    void IChatTarget.OnConnected() => Hear("connected");

    void IChatTarget.OnDisconnected(DisconnectCause cause) => Hear($"disconnected {cause}");

    void IChatTarget.OnMessages(string channel, IReadOnlyList<string> senders, IReadOnlyList<string> messages) =>
        Lines(channel).AddRange(senders.Zip(messages, (sender, message) => $"{sender} {message}"));

    void IChatTarget.OnPrivateMessage(string sender, string message, string channel) => Hear($"private {sender} {channel} {message}");

    void IChatTarget.OnStatusUpdate(string user, int status, bool hasMessage, string? message) => Hear($"status {user} {status} {hasMessage} {message}");

    void IChatTarget.OnUserUnsubscribed(string channel, string user, bool hasLeft) => Hear($"{(hasLeft ? "unsubscribed" : "lost")} {channel} {user}");

    private void Hear(string text)
    {
        Heard.Add(text);
        OnHeard?.Invoke(text);
    }
}
