using System.Collections;
using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Online.Rooms;

namespace Sixfold.Game.Match;

/// <summary>Books every death: the master counts the points, and each client the deeds of the participants it controls.</summary>
public sealed partial class TeamDeathmatchGameMode
{
    /// <summary>
    /// Global event: the killer, the killer's helpers, the victim, the weapon's level, whether it was a headshot, and a text and an emoticon, both
    /// unused.
    /// </summary>
    public static readonly NamedEvent<Action<SceneObject, List<SceneObject>, SceneObject, int, bool, string, int>> KillReported = new("OnKillReport");

    private const float ReactionShare = 0.4f;

    /// <summary>
    /// Points of both teams by the deaths that this client saw. If the master leaves before counting the last ones, the next master has them.
    /// </summary>
    private readonly int[] pointsSeen = [0, 0];

    /// <summary>On the master who ended the match: the points at that moment. Null before.</summary>
    private int[]? pointsAtEnd;

    /// <summary>Kills of both teams while the news of the end was on its way. Some killers had heard of the end already, others hadn't.</summary>
    private readonly int[] lastKills = [0, 0];

    /// <summary>Who killed the local player last, until that one has told of it.</summary>
    private PlayerGameInfo? ownKiller;

    /// <summary>The match has had its first kill.</summary>
    private bool m_firstBlood;

    /// <summary>Call it on every client when a character dies.</summary>
    /// <param name="killer">Null when no other character was involved.</param>
    /// <param name="attackers">Others who hurt the victim lately, without the killer.</param>
    /// <param name="target">The character who died.</param>
    /// <param name="idWeaponUpgrade">The weapon that killed.</param>
    /// <param name="isHeadshot">Whether the last hit was to the head.</param>
    public void KillReport(SceneObject? killer, IReadOnlyList<SceneObject?>? attackers, SceneObject target, int idWeaponUpgrade, bool isHeadshot)
    {
        if (FindRecord(target) is not { } victim || (!IsUnderOurControl(victim) && !victim.Deaths.Take(Network.Client.CallTime)))
            return;
        // Find the records now: killer or helpers may leave before the next frame, and their deeds count all the same.
        var by = FindRecord(killer);
        if (by?.team == victim.team)
            by = null;
        if (victim == GetOwnerPlayer())
            ownKiller = by;
        if (IsOver)
        {
            if (by is not null)
                lastKills[by.team]++;
            return;
        }
        List<SceneObject> helpers = [.. (attackers ?? []).OfType<SceneObject>().Where(helper => FindRecord(helper) is { } info && info.team != victim.team)];
        StartRoutine(Book(new Death(victim, by, [.. helpers.Select(helper => FindRecord(helper)!)], idWeaponUpgrade, isHeadshot), target, killer, helpers));
    }

    /// <summary>A player who joins later hasn't seen the first kill.</summary>
    protected override void OnGameStart() => m_firstBlood |= TeamPoints is not [0, 0];

    protected override void TakeOverPoints()
    {
        var known = TeamPoints;
        TeamPoints = [Math.Max(known[0], pointsSeen[0]), Math.Max(known[1], pointsSeen[1])];
    }

    /// <summary>
    /// Adds the last kills that count. A kill counts if the killer's client had not heard of the end yet, which shows in the killer's record. No team
    /// gets more than the kills that the master saw.
    /// </summary>
    protected override void SettlePoints()
    {
        if (pointsAtEnd is not { } sure)
            return;
        var points = new int[sure.Length];
        for (var team = 0; team < points.Length; team++)
            points[team] = Math.Clamp(KillsGone[team] + GetTeamMembers(team).Sum(static info => info.killCount), sure[team], sure[team] + lastKills[team]);
        TeamPoints = points;
    }

    private PlayerGameInfo? FindRecord(SceneObject? character) => GetPlayerGameInfoOf(character?.Get<PhotonView>());

    /// <summary>Waits a frame, because the badges for this kill are given by the count before it.</summary>
    private IEnumerator Book(Death death, SceneObject target, SceneObject? killer, List<SceneObject> helpers)
    {
        yield return null;
        if (death.Killer is { } by)
            BookKill(by, death);
        foreach (var helper in death.Helpers)
            if (IsUnderOurControl(helper))
                BookAssist(helper);
        if (IsUnderOurControl(death.Victim))
            BookDeath(death);
        NamedEvents.Execute(NamedEvents.Global, KillReported, death.Killer is null ? target : killer!, helpers, target, death.Weapon, death.IsHeadshot, "", 0);
        if (death.Killer is not null && death.Victim.IsPlainBot && IsMaster && URandom.gameplay.value < ReactionShare)
            SendRandomReactionFromBot(death.Victim.id, death.Killer.id, URandom.gameplay.Range(2.5f, 4));
    }

    private void BookKill(PlayerGameInfo by, Death death)
    {
        var wasFirst = !m_firstBlood;
        m_firstBlood = true;
        // Count it here, together with the master's points. If it were counted at the death itself, a client that becomes master before the booking
        // would count the kill twice.
        pointsSeen[by.team]++;
        if (pointsAtEnd is not null)
            lastKills[by.team]++;
        if (IsMaster)
        {
            int[] points = [.. TeamPoints];
            points[by.team]++;
            TeamPoints = points;
        }
        if (!IsUnderOurControl(by))
            return;
        by.firstBlood |= by.IsBot && wasFirst;
        by.AddKill(death.Weapon);
        if (death.IsHeadshot)
            by.AddHeadshotKill();
        SyncGameInfo(by);
        if (by.IsBot)
            return;
        playerDataService.AddSeasonKill();
        BattleStatsWatcher.RecieveAction(BattleTitleAction.Kill, new object[] { !wasFirst, death.Weapon, death.IsHeadshot });
        if (Room?.FindPlayer(death.Victim.id) is { } player && WeaponOf(death.Weapon) is { } weapon)
            View?.Call(nameof(SetKillerStatTrakRPC), player, playerDataService.WeaponsKills.GetValueOrDefault(weapon.id, 1), GetStatTrack(weapon));
    }

    private void BookAssist(PlayerGameInfo helper)
    {
        helper.AddAssistKillCount();
        SyncGameInfo(helper);
        if (!helper.IsBot)
            BattleStatsWatcher.RecieveAction(BattleTitleAction.Assist);
    }

    private void BookDeath(Death death)
    {
        death.Victim.AddDeath();
        SyncGameInfo(death.Victim);
        if (death.Victim.IsBot)
            return;
        BattleStatsWatcher.RecieveAction(BattleTitleAction.Death);
        if (death.Killer is { IsBot: true } bot && WeaponOf(death.Weapon) is { } weapon)
            ShowBotStatTrack(bot, weapon);
    }

    private static WeaponRecord? WeaponOf(int upgrade) => DBManager.weaponUpgradeTable.GetRecordById<WeaponUpgradeRecord>(upgrade)?.weaponRecord;

    private static bool HasStatTrack(WeaponRecord weapon) => weapon.WeaponClass is not (WeaponClass.Knife or WeaponClass.Grenade);

    /// <summary>The item of the counter on the local player's weapon; 0 when there is none.</summary>
    private static int GetStatTrack(WeaponRecord weapon) =>
        HasStatTrack(weapon) ? UserDBManager.userWeapons.GetRecordByWeaponId(weapon.id)?.equipStatTrackId ?? 0 : 0;

    /// <summary>
    /// Shows a number of kills on the bot's weapon. It is made up from the bot's name, so it is the same for everybody, and grows with the kills of
    /// this match.
    /// </summary>
    private void ShowBotStatTrack(PlayerGameInfo bot, WeaponRecord weapon)
    {
        var luck = (bot.name ?? "").Aggregate(weapon.id, static (sum, letter) => (sum * 31 + letter) % 100_003);
        var all = WeaponStatTracksData.Instance.GetStatTracks;
        ShowKillerStatTrack(1 + luck % 900 + bot.killCount, HasStatTrack(weapon) && all.Length > 0 ? all[luck % all.Length].Item?.id ?? 0 : 0);
    }

    [RemoteCall(FromAnyone = true)]
    private void SetKillerStatTrakRPC(int totalKills, int statTrakId, Player sender)
    {
        if (ownKiller?.id != sender.ActorNumber)
            return;
        ownKiller = null;
        ShowKillerStatTrack(totalKills, statTrakId);
    }

    private void ShowKillerStatTrack(int kills, int statTrack) =>
        Dispatch(NotificationType.SetKillerStatTrak, new NotificationParams(new object[] { kills, statTrack }));

    /// <param name="Victim">The participant who died.</param>
    /// <param name="Killer">Null when no participant gets a kill for it.</param>
    /// <param name="Helpers">Enemies who hurt the victim shortly before.</param>
    /// <param name="Weapon">Its upgrade's id.</param>
    /// <param name="IsHeadshot">Whether the last hit was to the head.</param>
    private sealed record Death(PlayerGameInfo Victim, PlayerGameInfo? Killer, PlayerGameInfo[] Helpers, int Weapon, bool IsHeadshot);
}
