using Sixfold.Engine;

namespace Sixfold.Game.Social;

/// <summary>The lines of the chats that come and go with a search or a party, kept for a panel that opens later.</summary>
internal static class ChatHistory
{
    /// <summary>No panel shows more.</summary>
    private const int Longest = 100;

    private static readonly PerWorld<Queue<(string? Sender, string? Name, string Message)>> lines = new(static () => []);

    /// <summary>The oldest first. A line without a name is a notice, not something a player wrote.</summary>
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
