using Sixfold.Engine;
using Sixfold.Game.Combat;
using Sixfold.Game.Core;

namespace Sixfold.Game.Match;

/// <summary>
/// Collects the errors of running matches, and lets a player see how the room's master sees the match: the master answers with a <see
/// cref="MasterStateInfo"/>, which is written to the log beside the player's own view.
/// </summary>
public static partial class GameplayDebugService
{
    /// <summary>How many of the newest errors are kept, and the length that each is cut to.</summary>
    private const int MostLines = 20, LongestLine = 600;

    /// <summary>Seconds between two answers of the master to the same player, and also the longest wait for one.</summary>
    internal const double AnswerInterval = 5;

    private static readonly PerWorld<Own> own = new(static () => new Own());

    /// <summary>What the master has answered last.</summary>
    public static ref MasterStateInfo current_master_state => ref own.Value.MasterState;

    /// <summary>The oldest first.</summary>
    public static IReadOnlyList<string> all_exceptions
    {
        get
        {
            lock (own.Value.Exceptions)
                return [.. own.Value.Exceptions];
        }
    }

    /// <summary>Begins to collect errors. Calling it again changes nothing.</summary>
    public static void StartHookAllException()
    {
        StopHookAllExceptions();
        var (mine, world) = (own.Value, World.Current);
        mine.Hook = Log.Listen(entry =>
        {
            // When several games run in one process, each collects only its own errors.
            if (!mine.IsReporting && (!World.HasCurrent || World.Current == world))
                LogMessage(mine.Exceptions, entry);
        });
    }

    public static void StopHookAllExceptions()
    {
        own.Value.Hook?.Dispose();
        own.Value.Hook = null;
    }

    /// <summary>Call it before asking the master. False while an earlier question waits for its answer.</summary>
    public static bool TryAsk()
    {
        var now = World.Current.Clock.RealNow;
        if (now < own.Value.AskedUntil)
            return false;
        own.Value.AskedUntil = now + AnswerInterval;
        return true;
    }

    /// <summary>How this client sees the match.</summary>
    public static MasterStateInfo GetMasterStateInfo()
    {
        string[] bots = FindActive<AIShooterAgent>(), players = FindActive<LocalPlayer>();
        return new MasterStateInfo
        {
            active_players_count = players.Length,
            active_bots_count = bots.Length,
            active_players = players,
            active_bots = bots,
            players_info = [.. GameModeManager.CurrentGameMode?.playerGameInfos ?? []],
            exceptions = [.. all_exceptions],
        };
    }

    /// <summary>Writes the master's answer to the log, if this client has asked for one.</summary>
    public static void IncomeMasterStateInfo(object?[] master_state_info)
    {
        var mine = own.Value;
        if (World.Current.Clock.RealNow >= mine.AskedUntil)
            return;
        mine.AskedUntil = 0;
        current_master_state = default;
        if (!current_master_state.Deserialize(master_state_info))
        {
            Log.Warning("The master's answer is none.");
            return;
        }
        mine.IsReporting = true;
        try
        {
            foreach (var line in Describe(current_master_state))
                Log.Error(line);
        }
        finally
        {
            mine.IsReporting = false;
        }
    }

    private static IEnumerable<string> Describe(MasterStateInfo master)
    {
        yield return "=====Master client info====";
        yield return $"Player length [{master.active_players_count}]";
        yield return $"Bot length [{master.active_bots_count}]";
        yield return "Players:";
        foreach (var name in master.active_players ?? [])
            yield return $"--active player [{name}]";
        yield return "Bots:";
        foreach (var name in master.active_bots ?? [])
            yield return $"--active bot [{name}]";
        yield return $"Game info count {master.players_info?.Length ?? 0}:";
        foreach (var info in master.players_info ?? [])
            yield return $"---Info id [{info.id}] name [{info.name}] team [{info.team}]";
        var local = GameModeManager.CurrentGameMode?.playerGameInfos ?? [];
        yield return $"Local game info count {local.Count}:";
        foreach (var info in local)
            yield return $"---Local info id [{info.id}] name [{info.name}] team [{info.team}]";
        yield return "Master client exceptions:";
        foreach (var line in master.exceptions ?? [])
            yield return $"--Exception [{line}]";
    }

    private static string[] FindActive<T>() where T : Component =>
        [.. World.Current.FindAll<T>().Where(static one => one.Get<PoolableObjectAddon>() is { IsCurrentActive: true }).Select(static one => one.Owner.Name)];

    private static void LogMessage(Queue<string> lines, LogEntry entry)
    {
        if (entry.Level != LogLevel.Error)
            return;
        var line = $"Condition [{entry.Text}] stack [{entry.Stack}]";
        lock (lines)
        {
            lines.Enqueue(line.Length > LongestLine ? line[..LongestLine] : line);
            if (lines.Count > MostLines)
                lines.Dequeue();
        }
    }

    private sealed class Own
    {
        public readonly Queue<string> Exceptions = new();
        public MasterStateInfo MasterState;
        public IDisposable? Hook;
        public bool IsReporting;
        public double AskedUntil;
    }
}
