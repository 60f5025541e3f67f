using System.Text;
using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Players;
using Sixfold.Online;
using Sixfold.Online.Backend;
using Sixfold.Online.Chat;

namespace Sixfold.Game.Social;

/// <inheritdoc cref="IChatService"/>
[InjectionAlias(typeof(IChatService))]
public sealed partial class ChatService : Service, IChatService, IChatTarget
{
    private const string mainChannel = "main";
    private const double SecondsBetweenTries = 3;

    /// <summary>Until a server counts as lost that has stopped, since its host may only start it anew, and until one does that is silent.</summary>
    private const double SecondsToRestart = 15, SecondsOfSilence = 60;

    [Inject] private readonly IPlayerDataService player_data_service = null!;
    [Inject] private readonly IPlayFabService playFabService = null!;
    [Inject] private readonly ApplicationSettings applicationSettings = null!;

    private readonly Dictionary<string, ChatPublishMessageDelegate> publishMessageListeners = [];
    private readonly StringBuilder sendString = new();
    private readonly ChatClient chatClient;

    /// <summary>Those of the last login. Null before it, and after the player went on with another program.</summary>
    private Credentials? credentials;

    private Credentials? usedCredentials;
    private double nextTry;

    /// <summary>From when on the server counts as lost, if the connection isn't back by then.</summary>
    private double lostFrom = Time.PatientNow + SecondsOfSilence;
    private IChatParty party = null!;

    public ChatService() => chatClient = new ChatClient(this) { CallbackFailed = static error => Engine.Log.Exception(error, "a chat callback") };

    public event Action? OnConnect;

    public event Action? OnDisconnect;

    public event Action<ChatState>? OnStateChange;

    public event Action<string, int, string?>? OnFriendStatus;

    public event Action<string, string>? OnFriendRenamed;

    public event Action<string, IReadOnlyList<string>>? OnEntered;

    public event Action<string, string, bool>? OnGone;

    public string MainChannel => mainChannel;

    public bool IsConnected { get; private set; }

    public bool HasLostServer => !IsConnected && World.Clock.PatientNow >= lostFrom;

    public bool IsLosingServer => !IsConnected && lostFrom - World.Clock.PatientNow is > 0 and <= SecondsToRestart;

    public double ConnectedTime { get; private set; }

    public int LastOnlineStatus { get; private set; } = OnlineStatus.Online;

    public void Connect(Credentials authentication) => credentials = authentication;

    public void SubscribeToChannel(string channel, int historyLength, bool isPublic) => chatClient.Subscribe(channel, historyLength, isPublic);

    public void UnsubscribeFromChannel(string channel) => chatClient.Unsubscribe(channel);

    public void ExpectInChannel(string channel, IEnumerable<string> users) => chatClient.Expect(channel, users);

    public bool CanChatInChannel(string channel) => chatClient.CanChatInChannel(NameOnServer(channel));

    public bool TakeLine() => chatClient.TakeLine();

    public bool TakeLetter(string sender) => chatClient.TakeLetter(sender);

    public bool TakeErrand(string sender) => chatClient.TakeErrand(sender);

    public void Send(string channel, ChatMessageType messageType, string? userId, string? message, params object?[] data)
    {
        Log("Try to send message channel {0} type {1} userId {2} message {3}", channel, messageType, userId, message);
        var text = CreateMessage(messageType, message, data);
        if (string.IsNullOrWhiteSpace(userId))
            chatClient.Publish(NameOnServer(channel), text);
        else
            chatClient.SendPrivate(userId, text, IsStranger(userId));
    }

    public void SendPrivate(ChatMessageType messageType, string userId, params object?[] data)
    {
        if (!string.IsNullOrWhiteSpace(userId))
            Send("", messageType, userId, null, data);
    }

    public void SetOnlineStatus(int status)
    {
        if (GameSettings.is_offline_mode)
            return;
        if (status >= 0)
            LastOnlineStatus = status;
        isClosedTold = entrance.IsJoinGameDisabled;
        chatClient.SetOnlineStatus(LastOnlineStatus, StatusMessage);
    }

    public void AddPublishMessageListener(string channel, ChatPublishMessageDelegate callback) =>
        publishMessageListeners[channel] = publishMessageListeners.GetValueOrDefault(channel) + callback;

    public void RemovePublishMessageListener(string channel, ChatPublishMessageDelegate callback)
    {
        if (!publishMessageListeners.TryGetValue(channel, out var listeners))
            return;
        if (listeners - callback is { } left)
            publishMessageListeners[channel] = left;
        else
            publishMessageListeners.Remove(channel);
    }

    public void OnPublishChatMessage(string userId, string nickName, string? message, string? channel)
    {
        if (!string.IsNullOrWhiteSpace(userId) && !string.IsNullOrWhiteSpace(channel))
            publishMessageListeners.GetValueOrDefault(channel)?.Invoke(userId, nickName, message ?? "");
    }

    protected override void OnFrame()
    {
        // While the game starts over there is no profile to put the message into.
        if (!UserDBManager.IsSettled)
            return;
        KeepConnected();
        TellFriendChanges();
        TellOfWay();
        chatClient.Service();
        Names.TellWaiting();
    }

    protected override void OnDestroy()
    {
        UserDBManager.ProfileReplaced -= WatchAllFriends;
        chatClient.Dispose();
    }

    void IChatTarget.OnConnected()
    {
        IsConnected = true;
        ConnectedTime = World.Clock.RealNow;
        WatchAllFriends();
        OnConnect?.Invoke();
    }

    void IChatTarget.OnDisconnected(DisconnectCause cause)
    {
        nextTry = World.Clock.RealNow + SecondsBetweenTries;
        // The player has connected with another program. Connecting again would throw that one out, and so on for ever.
        if (cause == DisconnectCause.Replaced)
        {
            credentials = null;
            ProfileState.Current.Leave();
        }

        if (!IsConnected)
            return;
        IsConnected = false;
        var hasStopped = cause == DisconnectCause.ServerStopped || World.Module<PlayerBackend>().Client.IsServerGone;
        lostFrom = World.Clock.PatientNow + (hasStopped ? SecondsToRestart : SecondsOfSilence);
        OnDisconnect?.Invoke();
    }

    void IChatTarget.OnStateChanged(ChatState state) => OnStateChange?.Invoke(state);

    void IChatTarget.OnMessages(string channel, IReadOnlyList<string> senders, IReadOnlyList<string> messages)
    {
        if (NameHere(channel) is not { } name)
            return;
        for (var i = 0; i < messages.Count; i++)
            ReceiveMessage(senders[i], messages[i], name);
    }

    void IChatTarget.OnPrivateMessage(string sender, string message, string channel)
    {
        // A message from the player's own id is the echo of one sent from here.
        if (sender != chatClient.UserId && chatClient.TakeLetter(sender, Math.Max(1, party.VoicesOf(sender))))
            ReceiveMessage(sender, message, null);
    }

    void IChatTarget.OnStatusUpdate(string user, int status, bool hasMessage, string? message) => OnFriendStatus?.Invoke(user, status, hasMessage ? message : null);

    void IChatTarget.OnSubscribed(string channel, IReadOnlyList<string> before) => OnEntered?.Invoke(channel, before);

    void IChatTarget.OnUserUnsubscribed(string channel, string user, bool hasLeft) => OnGone?.Invoke(channel, user, hasLeft);

    /// <summary>A party's chat goes by the party's id in this program, and on the server by the name of its talk, which only members hear.</summary>
    private string NameOnServer(string channel) => channel == party.Channel ? party.Talk! : channel;

    /// <summary>Null where nobody listens: anyone may enter the channel that has the party's id, and members only see there who else is.</summary>
    private string? NameHere(string channel) => channel == party.Talk ? party.Channel : channel == party.Channel ? null : channel;

    private bool IsStranger(string userId) => !UserDBManager.userFriends.GetFriendStatus(userId).IsWantedHere() && party.VoicesOf(userId) == 0;

    /// <summary>Connects after a login and after every break, with the status, friends and channels that there were.</summary>
    private void KeepConnected()
    {
        if (credentials is null || GameSettings.is_offline_mode)
            return;
        if (credentials != usedCredentials)
            Enter(credentials);
        else if (chatClient.State is ChatState.Uninitialized or ChatState.Disconnected && World.Clock.RealNow >= nextTry)
            ComeBack(credentials);
    }

    /// <summary>
    /// Connects again after a break, unless the player has gone on with another program meanwhile, as while this machine slept: that one
    /// would be thrown out.
    /// </summary>
    private void ComeBack(Credentials known)
    {
        nextTry = World.Clock.RealNow + SecondsBetweenTries;
        var backend = World.Module<PlayerBackend>();
        if (backend.Client.Presence == BackendPresence.Silent)
            return;
        playFabService.LookElsewhere(() =>
        {
            if (ProfileState.Current.Stage != ProfileStage.Elsewhere && credentials == known)
                Enter(known);
        });
    }

    private void Enter(Credentials login)
    {
        usedCredentials = login;
        chatClient.Connect(PlayerBackend.Address, login, applicationSettings.appVersionChat, LastOnlineStatus, StatusMessage);
    }
}
