using Sixfold.Game.Data;
using Sixfold.Game.Match;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Hud;

/// <summary>Counts what a match brings for the player's rank.</summary>
internal sealed class MatchPoints(ILocaleService locale)
{
    private readonly List<PointsInfo> points = [];

    /// <param name="isBest">No other participant has more kills.</param>
    /// <param name="outcome">Above 0 after a win, 0 after a draw, which pays the same.</param>
    public static List<PointsInfo> Of(PlayerGameInfo own, PlayerRankRecord rank, UserRecord user, bool isBest, int outcome, ILocaleService locale)
    {
        var count = new MatchPoints(locale);
        count.AddBadges("ids_kill", own.firstKillCount, PlayerPlayingEvent.Kill);
        count.AddBadges("ids_double_kill", own.doubleKillCount, PlayerPlayingEvent.DoubleKill);
        count.AddBadges("ids_triple_kill", own.tripleKillCount, PlayerPlayingEvent.TripleKill);
        count.AddBadges("ids_quad_kill", own.quadKillCount, PlayerPlayingEvent.QuadKill);
        count.AddBadges("ids_rampage_kill", own.rampageKillCount, PlayerPlayingEvent.Rampage);
        count.AddBadges("ids_knife_kill", own.knifeKillCount, PlayerPlayingEvent.KnifeKill);
        count.AddBadges("ids_grenade_kill", own.grenadeKillCount, PlayerPlayingEvent.GrenadeKill);
        count.AddBonus("ids_headshots_bonus", rank.headshotBonus, own.headshotCount, PlayerPlayingEvent.Headshot);
        count.AddBonus("ids_assists_bonus", rank.assistBonus, own.assistKillCount);
        count.AddBonus("ids_mvp_bonus", rank.mvpBonus, isBest ? 1 : 0);
        var (levels, season) = user switch
        {
            { season_vip_status: false } => (own.BattleSeasonLevelUp, PlayerPlayingEvent.NewUsualBattleSeasonLevel),
            { season_vip_plus_status: false } => (own.BattleSeasonPremiumLevelUp, PlayerPlayingEvent.NewPremiumBattleSeasonLevel),
            _ => (own.BattleSeasonPremiumPlusLevelUp, PlayerPlayingEvent.NewPremiumPlusBattleSeasonLevel),
        };
        count.AddBadges("ids_battle_season_game_notification_title", levels, season);
        count.AddBonus(outcome > 0 ? "ids_victory_bonus" : "ids_result_draw", rank.victoryBonus, outcome >= 0 ? 1 : 0);
        return count.points;
    }

    private void AddBadges(string label, int times, PlayerPlayingEvent badge)
    {
        if (times > 0)
            points.Add(new PointsInfo(badge, locale.GetString(label), (BadgesData.Instance.GetBadgeByEventType(badge)?.rating ?? 0) * times));
    }

    private void AddBonus(string label, float bonus, int times, PlayerPlayingEvent badge = PlayerPlayingEvent.None)
    {
        if (times != 0 && bonus != 0)
            points.Add(new PointsInfo(badge, locale.GetString(label), (int)MathF.Round(bonus) * times));
    }
}
