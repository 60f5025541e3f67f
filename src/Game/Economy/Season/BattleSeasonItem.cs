using System.Globalization;
using Sixfold.Engine;
using Sixfold.Game.Data;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Economy;

/// <summary>A level of the season with its rewards, those for everybody first.</summary>
public sealed class BattleSeasonItem : CellView
{
    /// <summary>One for each reward that a level of this look has.</summary>
    public List<BattleSeasonRewardIconView> item_icons = [];

    public Label? level_txt;

    /// <summary>Lit once the player has come this far.</summary>
    public SceneObject? common_glow_bg, vip_glow_bg;

    private BattleSeasonRewardInfo[] ready_views = [];

    public event Action<BattleSeasonRewardInfo>? OnActiveItemClick;

    public BattleSeasonLevelCondition BattleLevelConditions { get; private set; } = new();

    public int CurrentLevel => BattleLevelConditions.level;

    public void Init(BattleSeasonLevelCondition condition)
    {
        BattleLevelConditions = condition;
        OnActiveItemClick = null;
        level_txt.Write(condition.level.ToString(CultureInfo.InvariantCulture));
        ShowReached();
        ready_views = new BattleSeasonRewardInfo[condition.commonRewards.Count + condition.VIPRewards.Count];
        for (var i = 0; i < ready_views.Length && i < item_icons.Count; i++)
        {
            ready_views[i] = RewardOf(condition, i) with { view = item_icons[i] };
            item_icons[i].ShowItem(ready_views[i]);
        }
    }

    /// <param name="level">Of the season.</param>
    /// <param name="position">Of the reward in the level, from 0.</param>
    public static BattleSeasonRewardInfo RewardOf(BattleSeasonLevelCondition level, int position)
    {
        var isVip = position >= level.commonRewards.Count;
        var reward = isVip ? level.VIPRewards[position - level.commonRewards.Count] : level.commonRewards[position];
        return new BattleSeasonRewardInfo
        {
            reward_pack_info = reward,
            icons_src_info = reward.GetIconInfo(),
            res_record = reward.Money is not MoneyType.None and var money ? DBManager.itemTable.FirstOrDefault(item => item.Money == money) : null,
            level = level.level,
            position = position,
            is_vip = isVip,
        };
    }

    public void ShowReached()
    {
        var isReached = UserDBManager.user.Current.battle_season_level >= CurrentLevel;
        common_glow_bg?.SetActive(isReached);
        vip_glow_bg?.SetActive(isReached);
    }

    /// <summary>The place of the level's first reward of the pass; -1 when it has none.</summary>
    public int GetPositionVipItemExist()
    {
        var found = BattleLevelConditions.VIPRewards.FindIndex(static reward => !reward.IsNone);
        return found < 0 ? -1 : BattleLevelConditions.commonRewards.Count + found;
    }

    public void Choose(BattleSeasonRewardIconView icon) => Choose(item_icons.IndexOf(icon));

    /// <param name="position">Of the reward in the level, from 0.</param>
    public void Choose(int position)
    {
        if (position < ready_views.Length && position < item_icons.Count && !ready_views[position].reward_pack_info.IsNone)
            OnActiveItemClick?.Invoke(ready_views[position]);
    }

    /// <summary>A reward as the season's views hand it on.</summary>
    public record struct BattleSeasonRewardInfo
    {
        public RewardPack reward_pack_info;
        public RewardPack.RewardIconsInfo icons_src_info;

        /// <summary>What stands for money in the catalogue; null for a thing.</summary>
        public ItemRecord? res_record;

        /// <summary>Shows it, until it is used for another one.</summary>
        public BattleSeasonRewardIconView? view;

        public int level;

        /// <summary>In its level, from 0.</summary>
        public int position;

        /// <summary>For owners of the pass.</summary>
        public bool is_vip;

        /// <inheritdoc cref="RewardPack.Record"/>
        public readonly ItemRecord? Item => reward_pack_info.Record;
    }
}
