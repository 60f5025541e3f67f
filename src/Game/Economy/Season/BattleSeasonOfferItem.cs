using System.Globalization;
using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Services;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Economy;

/// <summary>One of the season's passes, with some of what it will bring.</summary>
public sealed class BattleSeasonOfferItem : DIBehaviour
{
    /// <summary>From so many previews on, they begin behind the levels that the larger pass skips.</summary>
    private const int ManyPreviews = 5;

    /// <summary>The larger pass.</summary>
    public bool is_prem_plus;

    /// <summary>Its text takes the number of levels that are skipped.</summary>
    public LocalizedItem? plus_level_info;

    public Label? price;
    public List<BattleSeasonRewardDemoView> reward_views = [];

    /// <summary>Raised once the pass is the player's.</summary>
    public GameEvent complete_offer_close_event { get; } = new();

    [Inject] private readonly IStoreService store_service = null!;
    [Inject] private readonly IapProductsSettings iapp_products = null!;
    [Inject] private readonly ILocaleService locale_service = null!;

    private static UserRecord User => UserDBManager.user.Current;

    private string ProductId => (is_prem_plus ? iapp_products.season_premium_plus : iapp_products.season_premium).ProductID;

    /// <summary>
    /// Things of the pass, the first from a few levels ahead, then back towards the first level. A beginner's places that are left then show
    /// what comes after them. Money doesn't show.
    /// </summary>
    public void ShowRewards()
    {
        var levels = BattleSeasonSetting.Instance.Levels;
        var (own, count, skipped) = (User.battle_season_level, reward_views.Count, BattleSeasonSetting.Instance.premium_plus_levels_add);
        var first = count >= ManyPreviews ? Math.Min(own + 1 + skipped + count, levels.Length - 1)
            : own + count + 1 < levels.Length ? own + count
            : levels.Length - 5;
        var shown = 0;
        foreach (var level in levels[..(first + 1)].Reverse().Concat(levels[(first + 1)..]))
            foreach (var reward in level.VIPRewards)
                if (shown < count && reward is { IsNone: false, Money: MoneyType.None } && !IsHaveReward(reward))
                {
                    reward_views[shown].levelText.Write(level.level.ToString(CultureInfo.InvariantCulture));
                    reward_views[shown++].ShowReward(reward);
                }
    }

    public bool IsHaveReward(RewardPack reward) => reward_views.Exists(view => view.CurrentReward == reward);

    public void OnBuyClick()
    {
        UISoundType.DefaultButtonClick.Play();
        if (is_prem_plus && !User.season_vip_status)
            Tell("ids_battlepass_offer_premium_title", "ids_battlepass_premium_plus_error");
        else
            store_service.Offer(ProductId, OnItemProductBuyComplete);
    }

    protected override void OnAppInitialized()
    {
        base.OnAppInitialized();
        if (is_prem_plus ? !SeasonRewards.IsLargePassOfUse : User.season_vip_status)
        {
            Owner.SetActive(false);
            return;
        }
        if (plus_level_info is not null)
        {
            plus_level_info.values = [BattleSeasonSetting.Instance.premium_plus_levels_add.ToString(CultureInfo.InvariantCulture)];
            plus_level_info.ApplyLocalizedString();
        }
        Subscribe(NotificationType.OnIAPInitializedResult, (_, _) => ShowPrice());
        ShowPrice();
    }

    /// <summary>The previews are set up by now.</summary>
    protected override void OnFirstFrame() => ShowRewards();

    private void ShowPrice()
    {
        var product = store_service.GetProductInfo(ProductId);
        price.Write(product.Available ? product.PriceString : locale_service.GetString("ids_not_available"));
    }

    private void OnItemProductBuyComplete()
    {
        Tell("ids_shop", "ids_buy_complete");
        if (this.Exists())
            complete_offer_close_event.Invoke();
    }

    private void Tell(string title, string body) =>
        App.Instance.Dispatch(NotificationType.ShowAlert, ShowAlertNotificationParams.Notice(locale_service, title, body));
}
