using Sixfold.Game.Data;
using Sixfold.Game.Match;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Hud;

/// <summary>Reckons what a match adds to the player's rating.</summary>
internal static class MatchRating
{
    /// <param name="own">The player's record.</param>
    /// <param name="mostKills">Of all participants.</param>
    /// <param name="hasWon">True for a draw too.</param>
    /// <param name="rank">His rank before the match.</param>
    /// <param name="locale">For the names.</param>
    public static List<PointsInfo> GetPoints(PlayerGameInfo own, int mostKills, bool hasWon, PlayerRankRecord rank, ILocaleService locale)
    {
        var points = new List<PointsInfo>();
        AddBadges(PlayerPlayingEvent.Kill, "ids_kill", own.firstKillCount);
        AddBadges(PlayerPlayingEvent.DoubleKill, "ids_double_kill", own.doubleKillCount);
        AddBadges(PlayerPlayingEvent.TripleKill, "ids_triple_kill", own.tripleKillCount);
        AddBadges(PlayerPlayingEvent.QuadKill, "ids_quad_kill", own.quadKillCount);
        AddBadges(PlayerPlayingEvent.Rampage, "ids_rampage_kill", own.rampageKillCount);
        AddBadges(PlayerPlayingEvent.KnifeKill, "ids_knife_kill", own.knifeKillCount);
        AddBadges(PlayerPlayingEvent.GrenadeKill, "ids_grenade_kill", own.grenadeKillCount);
        AddBonus(PlayerPlayingEvent.Headshot, "ids_headshots_bonus", rank.headshotBonus, own.headshotCount);
        AddBonus(PlayerPlayingEvent.None, "ids_assists_bonus", rank.assistBonus, own.assistKillCount);
        AddBonus(PlayerPlayingEvent.None, "ids_mvp_bonus", rank.mvpBonus, own.killCount == mostKills ? 1 : 0);
        var (season, levels) = GetSeason(own);
        AddBadges(season, "ids_battle_season_game_notification_title", levels);
        AddBonus(PlayerPlayingEvent.None, "ids_victory_bonus", rank.victoryBonus, hasWon ? 1 : 0);
        return points;

        void AddBadges(PlayerPlayingEvent type, string name, int count)
        {
            if (count > 0)
                points.Add(new PointsInfo(type, locale.GetString(name), (BadgesData.Instance.GetBadgeByEventType(type)?.rating ?? 0) * count));
        }

        void AddBonus(PlayerPlayingEvent type, string name, float bonus, int count)
        {
            if (count != 0 && bonus != 0)
                points.Add(new PointsInfo(type, locale.GetString(name), (int)MathF.Round(bonus) * count));
        }
    }

    /// <summary>Only the best track that the player has counts.</summary>
    private static (PlayerPlayingEvent, int) GetSeason(PlayerGameInfo own) => UserDBManager.user.Current switch
    {
        { season_vip_status: true, season_vip_plus_status: true } => (PlayerPlayingEvent.NewPremiumPlusBattleSeasonLevel, own.BattleSeasonPremiumPlusLevelUp),
        { season_vip_status: true } => (PlayerPlayingEvent.NewPremiumBattleSeasonLevel, own.BattleSeasonPremiumLevelUp),
        _ => (PlayerPlayingEvent.NewUsualBattleSeasonLevel, own.BattleSeasonLevelUp),
    };
}
