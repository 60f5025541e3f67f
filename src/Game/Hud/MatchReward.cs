using Sixfold.Game.Data;
using Sixfold.Game.Economy;
using Sixfold.Game.Players;

namespace Sixfold.Game.Hud;

/// <summary>
/// What a won match pays. The plain reward is paid as the win is booked. If the player then chooses a better one, only the difference is
/// paid.
/// </summary>
public sealed class MatchReward(IPlayerDataService player, GameSettings settings)
{
    private readonly PlayerRankRecord rank = DBManager.playerRankTable.GetRecordById<PlayerRankRecord>(player.Rank)!;
    private readonly bool isVip = UserDBManager.user.Current.vipStatus;
    private readonly Dictionary<MoneyType, int> paid = [];
    private int droppedCaseId;
    private bool isChosen;

    /// <summary>A case comes with each win. Drawn and put among the player's things when first asked for.</summary>
    public int DroppedCaseId => droppedCaseId > 0 ? droppedCaseId : droppedCaseId = DropCase();

    /// <summary>What the player's rank pays.</summary>
    public IEnumerable<RewardPack> Plain => rank.CurrencyRewards.Select(static entry => RewardPacks.OfMoney(entry.currencyType, entry.currencyCount));

    /// <summary>What the player's league adds.</summary>
    public IEnumerable<RewardPack> League =>
        LeaguesSettings.Instance.GetLeague(player.LigueScore).GetLigueBonus.Select(static bonus => RewardPacks.OfMoney(bonus.GetMoneyType, bonus.GetCount));

    /// <summary>After an advertisement, which leaves the league's share as it is.</summary>
    public IEnumerable<RewardPack> Double => rank.CurrencyRewards.Select(static entry => RewardPacks.OfMoney(entry.currencyType, entry.currencyCount * 2));

    /// <summary>Of the cards' contents, how much the player's rank pays.</summary>
    public int BonusPercent => rank.percentBonusRewardOnWin;

    /// <summary>2 for a player who was VIP before the match was over, otherwise 1.</summary>
    public float VipMultiplier => isVip ? 2 : 1;

    /// <summary>It includes the league's share, or a player who pays for VIP would get less gold than before.</summary>
    public IEnumerable<RewardPack> Vip => rank.CurrencyRewards
        .Select(entry => RewardPacks.OfMoney(entry.currencyType, (int)(entry.currencyCount * (entry.currencyType == MoneyType.KeysCurrency ? 2 : 5) * VipMultiplier)))
        .Concat(League)
        .GroupBy(static pack => pack.resource, static (money, packs) => RewardPacks.OfMoney(money, packs.Sum(static pack => pack.count)));

    /// <summary>
    /// Pays the reward that needs no choice; a player who is VIP already has none to make. Call it in the step that books the win, so that
    /// neither happens without the other.
    /// </summary>
    public void TakePlain() => UserDBManager.SaveTogether(() =>
    {
        Pay(isVip ? Vip : Plain.Concat(League));
        _ = DroppedCaseId;
    });

    /// <summary>Pays the reward that the player has chosen. That works only once, and takes nothing back.</summary>
    public bool TryTake(IEnumerable<RewardPack> packs)
    {
        if (isChosen)
            return false;
        isChosen = true;
        UserDBManager.SaveTogether(() => Pay(packs));
        return true;
    }

    /// <summary>Only what these packs of money hold beyond what was paid before.</summary>
    private void Pay(IEnumerable<RewardPack> packs)
    {
        foreach (var money in packs.GroupBy(static pack => pack.resource, static pack => pack.count).ToArray())
        {
            var missing = money.Sum() - paid.GetValueOrDefault(money.Key);
            if (missing <= 0)
                continue;
            RewardPacks.Grant(RewardPacks.OfMoney(money.Key, missing), settings);
            paid[money.Key] = money.Sum();
        }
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
