using Sixfold.Engine;
using Sixfold.Game.Data;
using Sixfold.Game.Players;

namespace Sixfold.Game.Social;

/// <summary>
/// Names of players who write to this one. The server's name for them holds and not the one in their message, or anybody could pass for a friend.
/// </summary>
/// <param name="backend">Asked for names that aren't known.</param>
/// <param name="correct">Called with a friend and his name when the server has another than the list of friends.</param>
internal sealed class SenderNames(IPlayFabService backend, Action<string, string> correct)
{
    /// <summary>Seconds for which a name is remembered.</summary>
    private const double Lifetime = 600;

    /// <summary>Seconds after which one is asked for again that couldn't be had, or that a friend has just changed.</summary>
    private const double Pause = 2;

    /// <summary>With more of them all are forgotten.</summary>
    private const int MostKnown = 1000;

    private readonly Dictionary<string, (string Name, double Until)> known = [];
    private readonly HashSet<string> asked = [];

    /// <summary>Friends whose message had another name than the server has, and when to ask the server again.</summary>
    private readonly Dictionary<string, double> renamed = [];

    /// <summary>By the channel or the friend that the messages come from.</summary>
    private readonly Dictionary<string, Queue<(string Sender, string Claimed, Action<string> Tell)>> waiting = [];

    private static double Now => World.Current.Clock.RealNow;

    /// <summary>Passes the sender's name on as soon as it is known. Messages keep the order in which they came by the same way.</summary>
    /// <param name="way">The channel; the sender for what came to this player alone.</param>
    /// <param name="sender">As the server knows him.</param>
    /// <param name="claimed">The name in the message.</param>
    /// <param name="tell">Gets the name that holds.</param>
    public void Introduce(string way, string sender, string claimed, Action<string> tell)
    {
        // Asked for at once, so that the names of several strangers are under way together.
        var name = Find(sender, claimed);
        if (waiting.TryGetValue(way, out var queue))
            queue.Enqueue((sender, claimed, tell));
        else if (name is null)
            waiting.Add(way, new([(sender, claimed, tell)]));
        else
            tell(name);
    }

    /// <summary>
    /// For members of the party, whose new names count at once: the name in the message, unless it belongs to a friend or to the player.
    /// </summary>
    public string Allow(string sender, string claimed) => IsOfAnother(sender, claimed) ? Find(sender, claimed) ?? Nameless(sender) : claimed;

    /// <summary>Once a frame.</summary>
    public void TellWaiting()
    {
        foreach (var (way, queue) in waiting)
        {
            while (queue.TryPeek(out var first) && Find(first.Sender, first.Claimed) is { } name)
            {
                queue.Dequeue();
                first.Tell(name);
            }

            if (queue.Count == 0)
                waiting.Remove(way);
        }

        foreach (var (friend, time) in renamed)
            if (Now > time)
            {
                renamed.Remove(friend);
                Ask(friend);
            }
    }

    private static bool IsOfAnother(string sender, string name) =>
        UserDBManager.user.Current?.playerName == name || UserDBManager.userFriends.Any(friend => friend.friendID != sender && friend.friendName == name);

    /// <summary>As the game calls those who have no name yet.</summary>
    private static string Nameless(string id) => $"Player_{id[..Math.Min(6, id.Length)]}";

    private static UserFriendRecord? FindFriend(string id) => UserDBManager.IsSettled ? UserDBManager.userFriends.GetFriendRecord(id, false) : null;

    /// <returns>Null while it isn't known.</returns>
    private string? Find(string sender, string claimed)
    {
        if (sender == PlayFabService.OwnId || !backend.IsOnline)
            return claimed;

        var name = FindFriend(sender)?.friendName;
        if (name is not null && name != claimed)
            renamed.TryAdd(sender, Now + Pause);
        if (known.TryGetValue(sender, out var found) && Now < found.Until)
            return found.Name;

        Ask(sender);
        return name;
    }

    private void Ask(string sender)
    {
        if (!asked.Add(sender))
            return;
        backend.GetPlayerName(sender, (answer, error) =>
        {
            asked.Remove(sender);
            if (known.Count >= MostKnown)
                known.Clear();
            var friend = FindFriend(sender);
            var name = error is null ? OthersWords.Name(answer ?? Nameless(sender)) : friend?.friendName ?? Nameless(sender);
            known[sender] = (name, Now + (error is null ? Lifetime : Pause));
            if (friend is not null && friend.friendName != name)
                correct(sender, name);
        });
    }
}
