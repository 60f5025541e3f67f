using System.Collections.Concurrent;
using System.Text.Json;
using Sixfold.Online;
using Sixfold.Online.Backend;
using Sixfold.Online.Links;

namespace Sixfold.Server.Backend;

/// <summary>Messages from player to player that wait until they are fetched.</summary>
internal sealed class Pushes(BackendStore store)
{
    /// <summary>
    /// Messages kept for one player, who won't read more after a return. The oldest are deleted, those of strangers before those of
    /// friends.
    /// </summary>
    private const int MaxWaiting = 100;

    /// <summary>Messages of one sender to one receiver, so that no sender displaces the others'.</summary>
    private const int MaxWaitingOfSender = 10;

    /// <summary>Waiting messages of one sender to all receivers, so that nobody fills the disk.</summary>
    private const int MaxSent = 200;
    public const int MaxLength = 4000;
    private static readonly TimeSpan LongestWait = TimeSpan.FromSeconds(25);

    /// <summary>
    /// A player who gets many messages is told of them together, once in this time, or strangers could keep the player's game busy.
    /// </summary>
    private static readonly TimeSpan Pause = TimeSpan.FromSeconds(5);
    private readonly FlowMeters<string> calls = new(1 / Pause.TotalSeconds, burst: 10);

    private readonly ConcurrentDictionary<string, TaskCompletionSource> listeners = new();

    /// <param name="waits">
    /// Keep the message for a receiver who is away. One that means nothing later shouldn't displace those that do.
    /// </param>
    public void Send(string sender, string receiver, string text, Dictionary<string, string> data, bool waits)
    {
        var headers = JsonSerializer.Serialize(data);
        Accounts.Require(text.Length + headers.Length <= MaxLength, "This message is too long.");
        if (!waits && !listeners.ContainsKey(receiver))
            return;
        store.Do(step =>
        {
            if (step.Text("SELECT id FROM players WHERE id = $0", receiver) is null)
                throw new BackendException(BackendErrorCode.AccountNotFound, "There is no such player.");

            step.Execute("INSERT INTO pushes (player, sender, message, data, sent) VALUES ($0, $1, $2, $3, $4)",
                receiver, sender, text, headers, DateTime.UtcNow.Ticks);
            step.Execute("DELETE FROM pushes WHERE player = $0 AND sender = $1 AND id <= (SELECT id FROM pushes WHERE player = $0 AND sender = $1 ORDER BY id DESC LIMIT 1 OFFSET $2)",
                receiver, sender, MaxWaitingOfSender);
            step.Execute("DELETE FROM pushes WHERE sender = $0 AND id <= (SELECT id FROM pushes WHERE sender = $0 ORDER BY id DESC LIMIT 1 OFFSET $1)", sender, MaxSent);
            step.Execute("""
                DELETE FROM pushes WHERE id IN (SELECT id FROM pushes WHERE player = $0
                    ORDER BY sender IN (SELECT friend FROM friends WHERE friends.player = $0) DESC, id DESC LIMIT -1 OFFSET $1)
                """, receiver, MaxWaiting);
        });
        if (listeners.TryRemove(receiver, out var listener))
            listener.TrySetResult();
    }

    /// <summary>Waits for messages newer than the last one that the client has. That one and all before it are deleted.</summary>
    /// <param name="enter">Waits for a turn. While no message is there, the turn is given back.</param>
    public async Task<List<(long Id, PushMessage Message)>> Receive(string player, long last, Func<Task<Turns.Turn>> enter, CancellationToken cancellation)
    {
        // Listen before looking, or a message could arrive in between unnoticed.
        var arrival = new TaskCompletionSource(TaskCreationOptions.RunContinuationsAsynchronously);
        listeners[player] = arrival;
        try
        {
            var waiting = await Fetch().ConfigureAwait(false);
            if (waiting.Count == 0)
            {
                await Task.WhenAny(arrival.Task, Task.Delay(LongestWait, cancellation)).ConfigureAwait(false);
                waiting = await Fetch().ConfigureAwait(false);
            }

            if (waiting.Count > 0 && !calls.Take(player))
            {
                await Task.Delay(OnlineClock.InRealTime(Pause), cancellation).ConfigureAwait(ConfigureAwaitOptions.SuppressThrowing);
                waiting = await Fetch().ConfigureAwait(false);
            }

            return waiting;
        }
        finally
        {
            listeners.TryRemove(KeyValuePair.Create(player, arrival));
        }

        async Task<List<(long Id, PushMessage Message)>> Fetch()
        {
            using var turn = await enter().ConfigureAwait(false);
            return this.Fetch(player, last);
        }
    }

    private List<(long Id, PushMessage Message)> Fetch(string player, long last) => store.Do(step =>
    {
        if (last > 0)
            step.Execute("DELETE FROM pushes WHERE player = $0 AND id <= $1", player, last);

        return step.Query("SELECT id, sender, message, data, sent FROM pushes WHERE player = $0 AND id > $1 ORDER BY id", row => (row.GetInt64(0), new PushMessage(
            row.GetString(1), row.GetString(2), JsonSerializer.Deserialize<Dictionary<string, string>>(row.GetString(3))!, new DateTime(row.GetInt64(4), DateTimeKind.Utc))), player, last);
    });
}
