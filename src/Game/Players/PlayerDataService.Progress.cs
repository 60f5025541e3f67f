/*
 * Reads and changes the player's statistics on the current user record, mostly through Set, which
 * writes a field and saves the record unless told not to. Weapon kills and taken season rewards
 * are stored as text but used as parsed collections, which are filled on first use and written
 * back as text after a change. ForgetParsed drops both collections when the profile is replaced,
 * so that old values don't reach the new one. Season kills drive the season level: the count
 * changes first, then CheckSeasonLevel works out whether the level must rise.
 */
using System.Globalization;
using System.Text;
using Sixfold.Game.Core;
using Sixfold.Game.Data;

namespace Sixfold.Game.Players;

// Name, counters, rank, league and season.
public sealed partial class PlayerDataService
{
    private Dictionary<int, int>? weaponsKills;
    private List<BattleSeasonRewardsTakenInfo>? battle_season_rewards_taken_infos;

    public string PlayerName
    {
        // Gives an empty name while no user is loaded, where the other getters need one.
        get => UserDBManager.user?.Current.playerName ?? "";
        set
        {
            // Set before the name, so that the save inside Set stores both.
            User.isNameChosen = true;
            Set(ref User.playerName, value);
            TellChange();
            Dispatch(NotificationType.PlayFabUpdateName, new NotificationParams(value));
        }
    }

    public int PlayerAvatarID
    {
        get => User.playerAvatarID;
        set
        {
            Set(ref User.playerAvatarID, value);
            Dispatch(NotificationType.OnAvatarChanged, new NotificationParams(value));
            TellChange();
        }
    }

    public int Rank => UserDBManager.user.Rank;

    public int Rating => User.playerRating;

    public int LigueScore => User.playerLigue;

    public int GamePlayCount
    {
        get => User.totalGamePlayCount;
        set => Set(ref User.totalGamePlayCount, value);
    }

    public int HeadshotsCount
    {
        get => User.totalHeadshotsCount;
        set => Set(ref User.totalHeadshotsCount, value);
    }

    public int KillsCount
    {
        get => User.totalKillsCount;
        set => Set(ref User.totalKillsCount, value);
    }

    public int DeathsCount
    {
        get => User.totalDeathsCount;
        set => Set(ref User.totalDeathsCount, value);
    }

    public int WinsCount
    {
        get => User.totalWinsCount;
        set => Set(ref User.totalWinsCount, value);
    }

    public int LooseCount
    {
        get => User.totalLooseCount;
        set => Set(ref User.totalLooseCount, value);
    }

    public long PlayTime
    {
        get => User.totalPlayTime;
        set => Set(ref User.totalPlayTime, value);
    }

    public Dictionary<int, int> WeaponsKills
    {
        // Parsed once and then shared: callers get the cached dictionary itself, and what they
        // change in it reaches the record only through SetKills.
        get => weaponsKills ??= ParseKills(User.weaponsKills);
        set => SetKills(value, true);
    }

    public List<BattleSeasonRewardsTakenInfo> BattleSeasonsRewardsTakenInfo =>
        battle_season_rewards_taken_infos ??= ParseTakenRewards(User.season_items_taken);

    public void AddGamePlayCount(int value, bool autoSave)
    {
        // Noted once per call, whatever the value, and before Set so that its save includes it.
        User.NoteMatch();
        Set(ref User.totalGamePlayCount, User.totalGamePlayCount + value, autoSave);
    }

    public void AddHeadshotsCount(int value, bool autoSave) => Set(ref User.totalHeadshotsCount, User.totalHeadshotsCount + value, autoSave);

    public void AddKillsCount(int value, bool autoSave) => Set(ref User.totalKillsCount, User.totalKillsCount + value, autoSave);

    public void AddDeathsCount(int value, bool autoSave) => Set(ref User.totalDeathsCount, User.totalDeathsCount + value, autoSave);

    public void AddWinsCount(int value, bool autoSave) => Set(ref User.totalWinsCount, User.totalWinsCount + value, autoSave);

    public void AddLooseCount(int value, bool autoSave) => Set(ref User.totalLooseCount, User.totalLooseCount + value, autoSave);

    public void AddPlayTime(long value, bool autoSave) => Set(ref User.totalPlayTime, User.totalPlayTime + value, autoSave);

    /// <summary>
    /// Null adds nothing, but the text is still rebuilt and, with autoSave, saved. A weapon not
    /// seen before starts from 0.
    /// </summary>
    public void AddWeaponsKills(Dictionary<int, int>? value, bool autoSave)
    {
        foreach (var (weapon, kills) in value ?? [])
            WeaponsKills[weapon] = WeaponsKills.GetValueOrDefault(weapon) + kills;
        SetKills(WeaponsKills, autoSave);
    }

    public void AddWeaponKill(int weaponUpgradeId, bool autoSave)
    {
        // Ids of zero or less are not counted.
        if (weaponUpgradeId > 0)
            WeaponsKills[weaponUpgradeId] = WeaponsKills.GetValueOrDefault(weaponUpgradeId) + 1;
        SetKills(WeaponsKills, autoSave);
    }

    public void AddRating(int value)
    {
        // The sum is taken from the rating before AddRating runs: 1000 and 25 send 1025. In the
        // other order the value would be counted twice. AddLigueScore keeps the same order.
        _playFabService.SetLocalPlayerStatistic(Statistics.Rating, User.playerRating + value);
        UserDBManager.user.AddRating(value);
    }

    public void RemoveRating(int value) => UserDBManager.user.RemoveRating(value);

    public void AddLigueScore(int value)
    {
        _playFabService.SetLocalPlayerStatistic(Statistics.LeaguePoints, User.playerLigue + value);
        UserDBManager.user.AddLigue(value);
    }

    public void AddSeasonKill()
    {
        // The count must rise first, since CheckSeasonLevel reads it from the record.
        Set(ref User.battle_season_kills, User.battle_season_kills + 1);
        CheckSeasonLevel();
        Dispatch(NotificationType.BattleSeasonNewKill);
    }

    public void CheckSeasonLevel()
    {
        var season = BattleSeasonSetting.Instance;
        // When no condition matches the kill count, the last level is used; with no levels at all
        // the result is null and nothing happens.
        var condition = season.GetSeasonConditionByResult(User.battle_season_kills) ?? season.Levels.LastOrDefault();
        // The level only goes up here, so repeated calls with the same kill count announce nothing
        // new.
        if (condition != null && User.battle_season_level < condition.level)
            AddNewSeasonLevel(condition.level);
    }

    public void AddNewSeasonLevel(int level)
    {
        // Assigned without a save of its own, because the Set that follows saves the same record.
        User.battle_season_level = level;
        Set(ref User.is_new_season_level, true);
        UserDBManager.Tell(() =>
        {
            Dispatch(NotificationType.OnGetNewBattleSeasonLevel);
            Dispatch(NotificationType.ShowNewAlertOnMainMenuItem, new NotificationParams(new object[] { ViewName.BattleSeasonScreen, true }));
        });
    }

    public void AddSeasonPremium()
    {
        // Read before the flag is overwritten, so a repeated call saves again but doesn't announce
        // the premium twice.
        var isNew = !User.season_vip_status;
        Set(ref User.season_vip_status, true);
        if (isNew)
            UserDBManager.Tell(() => Dispatch(NotificationType.OnGetBattleSeasonVip));
    }

    public void AddSeasonPremiumPlus()
    {
        User.season_vip_plus_status = true;
        var season = BattleSeasonSetting.Instance;
        // Levels are granted by way of kills. At level 3 with 10 levels to add the target is 13;
        // if level 13 asks for 120 kills, the count becomes 121, and CheckSeasonLevel then raises
        // the level from it. A target at or past the last level takes exactly that level's kill
        // count. Without levels the count stays as it is.
        var target = User.battle_season_level + season.premium_plus_levels_add;
        if (season.Levels is [.., var last])
        {
            User.battle_season_kills = target >= last.level ? last.killsCount : season.GetConditionByLevel(target).killsCount + 1;
            Log("Save kill count {0}", User.battle_season_kills);
        }

        // Saves the flag and the kill count together, before the level check, which may save
        // again.
        User.Save();
        CheckSeasonLevel();
    }

    public void AddTakenReward(int level, int pos)
    {
        // There is one entry per level: a further position joins the known entry instead of making
        // a second one.
        if (BattleSeasonsRewardsTakenInfo.Find(info => info.level == level) is { } known)
            known.AddTakenItem(pos);
        else
            BattleSeasonsRewardsTakenInfo.Add(new BattleSeasonRewardsTakenInfo(level, pos));
        // The whole text is rebuilt from the list, each entry closed by the underscore at which
        // ParseTakenRewards splits.
        Set(ref User.season_items_taken, string.Concat(BattleSeasonsRewardsTakenInfo.Select(info => info + "_")));
        Log("<color=Red>Save taken items code{0}</color>", User.season_items_taken);
    }

    /// <summary>
    /// Takes the field by reference, so that one method serves all counters. With save false the
    /// change stays in memory until a later save of the record.
    /// </summary>
    private static void Set<T>(ref T field, T value, bool save = true)
    {
        field = value;
        if (save)
            User.Save();
    }

    /// <summary>
    /// Reads pairs such as "12=3;15=0;x=4;" and gives only 12 with 3 kills: zero counts, unreadable
    /// numbers and the empty piece after the last semicolon are skipped. If an id appears twice,
    /// the later count wins.
    /// </summary>
    private static Dictionary<int, int> ParseKills(string? text)
    {
        var kills = new Dictionary<int, int>();
        foreach (var part in (text ?? "").Split(';'))
        {
            if (part.Split('=') is [var weapon, var count, ..]
                && int.TryParse(weapon, NumberStyles.Integer, CultureInfo.InvariantCulture, out var id)
                && int.TryParse(count, NumberStyles.Integer, CultureInfo.InvariantCulture, out var number) && number > 0)
                kills[id] = number;
        }

        return kills;
    }

    private static List<BattleSeasonRewardsTakenInfo> ParseTakenRewards(string? text)
    {
        var taken = new List<BattleSeasonRewardsTakenInfo>();
        // Drops the empty piece after the closing underscore, and pieces of a single character.
        foreach (var part in (text ?? "").Split('_').Where(part => part.Length > 1))
        {
            var info = new BattleSeasonRewardsTakenInfo();
            info.Parse(part);
            taken.Add(info);
        }

        return taken;
    }

    private void SetKills(Dictionary<int, int> kills, bool save)
    {
        // Builds a new dictionary without counts of zero or less, so the cache and the text hold
        // the same entries and the caller's dictionary isn't kept. For 12 with 3 kills and 15 with
        // 0 the text is "12=3;". The invariant culture keeps it readable to ParseKills under any
        // language setting.
        weaponsKills = kills.Where(entry => entry.Value > 0).ToDictionary();
        var text = new StringBuilder();
        foreach (var (weapon, count) in weaponsKills)
            text.Append(CultureInfo.InvariantCulture, $"{weapon}={count};");
        Set(ref User.weaponsKills, text.ToString(), save);
    }
}
