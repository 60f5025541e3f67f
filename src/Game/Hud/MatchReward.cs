using Sixfold.Game.Data;
using Sixfold.Game.Economy;

namespace Sixfold.Game.Hud;

/// <summary>What a won match pays. It is paid once: the way the player chooses, or plainly when he never gets to choose.</summary>
public sealed class MatchReward(IPlayerDataService player, GameSettings settings)
{
    private readonly PlayerRankRecord rank = DBManager.playerRankTable.GetRecordById<PlayerRankRecord>(player.Rank)!;
    private readonly bool isVip = UserDBManager.user.Current.vipStatus;
    private int droppedCaseId;

    public bool IsTaken { get; private set; }

    /// <summary>A case comes with each win. Drawn and put among the player's things when first asked for.</summary>
    public int DroppedCaseId => droppedCaseId > 0 ? droppedCaseId : droppedCaseId = DropCase();

    /// <summary>What the player's rank pays.</summary>
    public IEnumerable<RewardPack> Plain => rank.CurrencyRewards.Select(static entry => RewardPacks.OfMoney(entry.currencyType, entry.currencyCount));

    /// <summary>What his league adds.</summary>
    public IEnumerable<RewardPack> League =>
        LeaguesSettings.Instance.GetLeague(player.LigueScore).GetLigueBonus.Select(static bonus => RewardPacks.OfMoney(bonus.GetMoneyType, bonus.GetCount));

    /// <summary>After an advertisement, which leaves the league's share as it is.</summary>
    public IEnumerable<RewardPack> Double => rank.CurrencyRewards.Select(static entry => RewardPacks.OfMoney(entry.currencyType, entry.currencyCount * 2));

    /// <summary>Of the cards' contents, how much the player's rank pays.</summary>
    public int BonusPercent => rank.percentBonusRewardOnWin;

    /// <summary>Of whoever was VIP before the match was over.</summary>
    public float VipMultiplier => isVip ? 2 : 1;

    public IEnumerable<RewardPack> Vip => rank.CurrencyRewards.Select(entry =>
        RewardPacks.OfMoney(entry.currencyType, (int)(entry.currencyCount * (entry.currencyType == MoneyType.KeysCurrency ? 2 : 5) * VipMultiplier)));

    /// <summary>Pays these packs, unless something was paid before.</summary>
    public bool TryTake(IEnumerable<RewardPack> packs)
    {
        if (IsTaken)
            return false;
        IsTaken = true;
        UserDBManager.SaveTogether(() =>
        {
            foreach (var pack in packs.ToArray())
                RewardPacks.Grant(pack, player, settings);
        });
        return true;
    }

    /// <summary>For whoever leaves without a choice. Who was VIP already has none to make.</summary>
    public void TakePlain()
    {
        if (TryTake(isVip ? Vip : Plain.Concat(League)))
            _ = DroppedCaseId;
    }

    private int DropCase()
    {
        var dropped = WINCasesData.Instance.GetDroppedCaseId;
        if (DBManager.chestTable.GetRecordById<ChestRecord>(dropped)?.item is not { } item)
            return dropped;
        Belongings.Give(item, 1);
        (settings.flyItemId, settings.flyItemCount) = (item.id, 1);
        return dropped;
    }
}
