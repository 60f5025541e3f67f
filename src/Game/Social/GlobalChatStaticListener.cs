using Sixfold.Engine;
using Sixfold.Game.Data;

namespace Sixfold.Game.Social;

/// <summary>
/// Listens to the chat that all players share from the first lobby on, so that its panel also shows what was said before it opened.
/// </summary>
public static class GlobalChatStaticListener
{
    public const string GLOBAL_CHANNEL = "main";
    public const int MAX_ARCHIVE_MESSAGES = 50;

    /// <summary>Lines that arrive within these seconds after joining are history, not news.</summary>
    private const double SecondsOfHistory = 5;

    private static readonly PerWorld<State> state = new(static () => new State());

    public static event Action<ArchiveChatMessage>? OnReceiveMessage
    {
        add => state.Value.Received += value;
        remove => state.Value.Received -= value;
    }

    /// <summary>The last lines, the oldest first.</summary>
    public static IReadOnlyCollection<ArchiveChatMessage> Archive => state.Value.Lines;

    /// <summary>A friend has said something that the player hasn't seen yet.</summary>
    public static ref bool HasNewFromFriends => ref state.Value.HasNewFromFriends;

    /// <summary>Enters the channel. The service stays in it through every break.</summary>
    public static void Init(IChatService service)
    {
        // After a change of account the service has no channels, so subscribe again. For the same account this changes nothing.
        service.SubscribeToChannel(GLOBAL_CHANNEL, MAX_ARCHIVE_MESSAGES, true);
        var account = PlayerBackend.OwnId ?? "";
        if (state.Value.Account == account)
            return;
        if (state.Value.Account is null)
            service.AddPublishMessageListener(GLOBAL_CHANNEL, Receive);
        // The last lines come once more.
        state.Value.Lines.Clear();
        (state.Value.Account, state.Value.HistoryEnd) = (account, World.Current.Clock.RealNow + SecondsOfHistory);
    }

    private static void Receive(string sender_id, string sender_name, string message)
    {
        var line = new ArchiveChatMessage(sender_id, sender_name, message);
        var lines = state.Value.Lines;
        lines.Enqueue(line);
        if (lines.Count > MAX_ARCHIVE_MESSAGES)
            lines.Dequeue();
        state.Value.HasNewFromFriends |= World.Current.Clock.RealNow > state.Value.HistoryEnd
            && UserDBManager.userFriends.GetFriendRecord(sender_id, true)?.FriendStatus.HasFlag(FriendStatus.PlayerConfirmed) is true;
        state.Value.Tell(line);
    }

    private sealed class State
    {
        public event Action<ArchiveChatMessage>? Received;

        public Queue<ArchiveChatMessage> Lines { get; } = new();

        /// <summary>Of the player who listens. Null until the first lobby.</summary>
        public string? Account { get; set; }

        public double HistoryEnd { get; set; }

        public bool HasNewFromFriends;

        public void Tell(ArchiveChatMessage line) => Received?.Invoke(line);
    }
}
