using Sixfold.Engine;

namespace Sixfold.Game.Social;

/// <summary>What was written in the chats that come and go with a search or a party, for whoever opens their panel later.</summary>
internal static class ChatHistory
{
    /// <summary>No panel shows more.</summary>
    private const int Longest = 100;

    private static readonly PerWorld<Queue<(string? Sender, string? Name, string Message)>> lines = new(static () => []);

    /// <summary>The oldest first. Without a name, a line tells of something.</summary>
    public static IReadOnlyCollection<(string? Sender, string? Name, string Message)> Lines => lines.Value;

    public static void Clear() => lines.Value.Clear();

    /// <summary>Hears a channel while no panel does: see <see cref="IChatService.AddPublishMessageListener"/>.</summary>
    public static void Remember(string? sender, string? name, string message)
    {
        lines.Value.Enqueue((sender, name, message));
        if (lines.Value.Count > Longest)
            lines.Value.Dequeue();
    }
}
