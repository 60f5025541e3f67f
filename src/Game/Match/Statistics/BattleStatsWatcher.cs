using Sixfold.Engine;
using Sixfold.Game.Core;

namespace Sixfold.Game.Match;

/// <summary>Follows what the local player does in a match, to choose a title at the end.</summary>
public sealed class BattleStatsWatcher : DIBehaviour
{
    private static readonly PerWorld<BattleStatsWatcher?> current = new();

    private readonly List<BattleStatsSession> sessions = [];

    private static BattleStatsWatcher? Instance => current.Value.Exists() ? current.Value : null;

    /// <summary>Tells what the local player did. Outside a match it does nothing.</summary>
    /// <param name="action"><see cref="BattleTitleAction"/> says which data belongs to it.</param>
    /// <param name="data">Null where the action needs none.</param>
    public static void RecieveAction(BattleTitleAction action, object? data = null)
    {
        if (Instance is not { } watcher)
            return;
        foreach (var session in watcher.sessions)
            if (session.NeverRests || !session.IsCompleted)
                session.Recieve(action, data);
    }

    /// <summary>The player has come back to the match: goes on from what the record tells.</summary>
    public static void GoOn(PlayerGameInfo own)
    {
        if (Instance is not { } watcher)
            return;
        watcher.sessions.Clear();
        watcher.sessions.AddRange(BattleStatsSettings.Instance.GetBattleTitles.Select(title => new BattleStatsSession(title, BattleStatsSession.Count(title, own))));
    }

    /// <summary>A title that the local player has earned, or one that anybody may get.</summary>
    public static BattleStatsSession GetAnyCompleted()
    {
        var earned = Instance?.sessions.FindAll(session => session.IsCompleted) ?? [];
        return earned.Count > 0 ? Pick(earned) : Pick(GetAdditive());
    }

    /// <summary>
    /// A title for another participant, whose deeds weren't followed: one that a bot's record proves, or one that anybody may get. A player
    /// who has left earns nothing by what the bot with the record did since.
    /// </summary>
    /// <param name="info">The participant's record.</param>
    /// <param name="everyone">All participants, whose titles aren't given twice if there are others.</param>
    public static BattleStatsSession GetRandom(PlayerGameInfo info, IEnumerable<PlayerGameInfo> everyone)
    {
        List<BattleStatsSession> all = info.IsPlainBot ? [.. GetEarned(info), .. GetAdditive()] : GetAdditive(info.HasLeft);
        var free = all.ExceptBy(everyone.Select(static other => other.BattleTitle), static title => title.GetTitle().Title).ToList();
        return Pick(free.Count > 0 ? free : all);
    }

    protected override void OnAppInitialized()
    {
        base.OnAppInitialized();
        current.Value = this;
        sessions.AddRange(BattleStatsSettings.Instance.GetBattleTitles.Select(static title => new BattleStatsSession(title)));
        Subscribe(NotificationType.OnGameResult, OnGameResult);
    }

    protected override void OnDestroy()
    {
        if (current.Value == this)
            current.Value = null;
        base.OnDestroy();
    }

    private static List<BattleStatsSession> GetAdditive(bool hasLeft = false) =>
        [.. BattleStatsSettings.Instance.GetAdditiveBattleTitles.Where(title => !hasLeft || !title.isForStaying).Select(static title => new BattleStatsSession(title))];

    private static IEnumerable<BattleStatsSession> GetEarned(PlayerGameInfo bot) =>
        from title in BattleStatsSettings.Instance.GetBattleTitles
        let count = BattleStatsSession.Count(title, bot)
        where count >= title.count
        select new BattleStatsSession(title, count);

    private static BattleStatsSession Pick(List<BattleStatsSession> from) => from[URandom.gameplay.Range(0, from.Count)];

    private void OnGameResult(NotificationType type, NotificationParams? sent)
    {
        Unsubscribe(type, OnGameResult);
        Log.Info($"Have {sessions.Count}\n{string.Join('\n', sessions)}");
    }
}
