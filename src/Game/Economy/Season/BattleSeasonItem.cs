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
        DrawViews(condition.commonRewards, 0, isVip: false);
        DrawViews(condition.VIPRewards, condition.commonRewards.Count, isVip: true);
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

    private void DrawViews(List<RewardPack> rewards, int first, bool isVip)
    {
        for (var i = 0; i < rewards.Count && first + i < item_icons.Count; i++)
        {
            var position = first + i;
            ready_views[position] = new BattleSeasonRewardInfo
            {
                reward_pack_info = rewards[i],
                icons_src_info = rewards[i].GetIconInfo(),
                res_record = rewards[i].Money is not MoneyType.None and var money
                    ? DBManager.itemTable.FirstOrDefault(item => item.Money == money)
                    : null,
                view = item_icons[position],
                level = CurrentLevel,
                position = position,
                is_vip = isVip,
            };
            item_icons[position].ShowItem(ready_views[position]);
        }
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
