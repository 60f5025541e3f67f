using Sixfold.Game.Core;
using Sixfold.Online;
using Sixfold.Online.Chat;

namespace Sixfold.Game.Social;

/// <summary>
/// Channels, private messages and presence of friends, over one connection that is kept up by itself. Ids are those of the player backend.
/// What is sent while there is no connection is lost.
/// </summary>
public interface IChatService : IService
{
    /// <summary>The channel that all players share.</summary>
    string MainChannel { get; }

    bool IsConnected { get; }

    /// <summary>The server has stopped, or has been silent for a minute. What players have begun together doesn't wait for it any longer.</summary>
    bool HasLostServer { get; }

    /// <summary>The server counts as lost in a moment, unless it comes back. That is worth waiting for.</summary>
    bool IsLosingServer { get; }

    event Action? OnConnect;

    event Action? OnDisconnect;

    event Action<ChatState>? OnStateChange;

    /// <summary>
    /// A friend has come, gone or begun something else: his id, one of <see cref="OnlineStatus"/>, and his message, where null keeps the last one.
    /// </summary>
    event Action<string, int, string?>? OnFriendStatus;

    /// <summary>The server knows a friend by another name than the player's list: his id and that name.</summary>
    event Action<string, string>? OnFriendRenamed;

    /// <summary>
    /// The player is in a channel, for the first time or after a break: its name, and who was there before, in the order in which they came. The player
    /// is among them if the break was too short for the others to notice.
    /// </summary>
    event Action<string, IReadOnlyList<string>>? OnEntered;

    /// <summary>
    /// Another user is gone from a channel: its name, his id, and whether he has left by himself. Otherwise his connection was lost, and he may come back.
    /// </summary>
    event Action<string, string, bool>? OnGone;

    /// <summary>When it last connected, on the clock of <see cref="Engine.Clock.RealNow"/>.</summary>
    double ConnectedTime { get; }

    /// <summary>Call it after every login. The connection is made once the player's database is there.</summary>
    void Connect(Credentials authentication);

    /// <summary>Joins a channel, now or once connected, and again after every break.</summary>
    /// <param name="channel">Its name.</param>
    /// <param name="historyLength">How many of the last lines come first.</param>
    /// <param name="isPublic">The members are told who leaves.</param>
    void SubscribeToChannel(string channel, int historyLength, bool isPublic);

    void UnsubscribeFromChannel(string channel);

    /// <summary>These users belong into the channel. Who isn't there for some seconds counts as gone.</summary>
    void ExpectInChannel(string channel, IEnumerable<string> users);

    bool CanChatInChannel(string channel);

    /// <inheritdoc cref="Online.Chat.ChatClient.TakeLine"/>
    bool TakeLine();

    /// <inheritdoc cref="Online.Chat.ChatClient.TakeLetter"/>
    bool TakeLetter(string sender);

    /// <inheritdoc cref="Online.Chat.ChatClient.TakeErrand"/>
    bool TakeErrand(string sender);

    /// <param name="channel">Where it is published when no user is named.</param>
    /// <param name="messageType">Decides which of the sender's own values travel along.</param>
    /// <param name="userId">The only player to receive it; blank for the whole channel.</param>
    /// <param name="message">What the player typed; null for all other kinds.</param>
    /// <param name="data">The kind's own values, in the order in which they are read.</param>
    void Send(string channel, ChatMessageType messageType, string? userId, string? message, params object?[] data);

    /// <param name="messageType">Decides which of the sender's own values travel along.</param>
    /// <param name="userId">The only player to receive it; blank for nobody.</param>
    /// <param name="data">The kind's own values, in the order in which they are read.</param>
    void SendPrivate(ChatMessageType messageType, string userId, params object?[] data);

    /// <summary>Says who takes the private messages of a kind. Others can't be sent.</summary>
    /// <param name="kind">Nobody else takes it.</param>
    /// <param name="tellsPicture">The sender's picture travels along.</param>
    /// <param name="take">Called with each.</param>
    void Receive(ChatMessageType kind, bool tellsPicture, LetterHandler take);

    /// <summary>The name by which somebody else's message may call this user: his own, unless it belongs to another whom the player knows.</summary>
    string AllowName(string userId, string claimed);

    /// <summary>
    /// Passes the name on by which the server knows a sender, as soon as it is there. What he sends meanwhile is introduced after this, in its order.
    /// </summary>
    void Introduce(string userId, string claimed, Action<string> tell);

    /// <summary>What friends were told last, one of <see cref="OnlineStatus"/>.</summary>
    int LastOnlineStatus { get; }

    /// <param name="status">2 online, 5 in a party, 6 in a match; below 0 tells the last one again.</param>
    void SetOnlineStatus(int status);

    /// <summary>Listens to what players write in a channel, the local player's own lines included.</summary>
    void AddPublishMessageListener(string channel, ChatPublishMessageDelegate callback);

    void RemovePublishMessageListener(string channel, ChatPublishMessageDelegate callback);

    void OnPublishChatMessage(string userId, string nickName, string? message, string? channel);
}
