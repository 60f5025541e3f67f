using System.Globalization;
using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Economy;
using Sixfold.Game.Match;
using Sixfold.Game.Players;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Arsenal;

/// <summary>A level with what it gains, and its price once its turn has come.</summary>
public sealed class ItemUpgradeItem : DIBehaviour
{
    public UpgradeIndicatorView? upgradeIndicator;
    public Label? upgradesLevelText, powerTitleText, powerAmountText, powerDeltaText, priceText, infoText, rankInfo;
    public SceneObject? buyButton, rankGroup;
    public Image? priceIcon, background, rankIcon;

    /// <summary>Of the notice on a level that is owned, and on one whose turn hasn't come.</summary>
    public Color normalColor, errorColor;

    /// <summary>Of the level that the player has, and of the others.</summary>
    public Color currentBackColor, normalBackColor;

    public int fontSizeForCurrentLevel = 115;

    [Inject] private readonly IPlayerDataService playerDataService = null!;
    [Inject] private readonly ILocaleService localeService = null!;
    [Inject] private readonly INetService net = null!;

    private ItemLevels? levels;
    private int level;

    /// <summary>Told with the item of the level.</summary>
    public event Action<int>? OnBuySuccess;

    internal void Init(ItemLevels levels, int level)
    {
        (this.levels, this.level) = (levels, level);
        var value = levels.All[level].Value;
        upgradeIndicator?.Init(level + 1, levels.All.Count);
        upgradesLevelText.Write(string.Create(CultureInfo.InvariantCulture, $"<size={fontSizeForCurrentLevel}>{level + 1}</size>/{levels.All.Count}"));
        powerTitleText.Write(localeService.GetString(levels.ValueName));
        powerAmountText.Write(CardNumbers.Of(value));
        var gain = MathF.Round(value - levels.All[Math.Max(levels.Owned, 0)].Value);
        powerDeltaText.Write(gain > 0 ? "+" + CardNumbers.Of(gain) : "");
        UpdateState();
    }

    public void UpdateState()
    {
        if (levels is null)
            return;
        var (item, owned) = (levels.All[level].Item, levels.Owned);
        var isNext = level == owned + 1;
        var isTooEarly = level > owned && playerDataService.Rank < item.requiredRank;
        background?.Color = level == owned ? currentBackColor : normalBackColor;
        infoText.Write(level <= owned ? localeService.GetString("ids_acquired") : !isNext && !isTooEarly ? localeService.GetString("ids_prev_upgrade") : "");
        infoText?.Color = level <= owned ? normalColor : errorColor;
        rankGroup.SafeSetActive(isTooEarly);
        rankInfo.Write(localeService.Format("ids_rank_num", item.requiredRank));
        rankIcon?.Sprite = RankIcons.Instance.GetSpriteByRank(item.requiredRank);
        buyButton.SafeSetActive(isNext && !isTooEarly);
        priceText.Write(item.Cost.ToString(CultureInfo.InvariantCulture));
        if (priceIcon is not null)
            (priceIcon.Sprite, priceIcon.Color) = (ResourcesConfigs.Instance.GetIconByType(item.MoneyType), ResourcesConfigs.Instance.GetColorByType(item.MoneyType));
    }

    public void OnBuyUpgrade()
    {
        UISoundType.UpgradeArsenalItem.Play();
        if (levels is not { } bought)
            return;
        var item = bought.All[level].Item;
        new Purchase(item.MoneyType, item.Cost, () => !item.isHidden && bought.Owned + 1 == level, () => Give(bought, item)) { Goods = (item, 1) }
            .Start(playerDataService, () => OnBought(bought, item));
    }

    /// <summary>
    /// Gives the player the level without marking it as new: the player sees it right here, and the level below no longer has a card.
    /// </summary>
    private void Give(ItemLevels bought, ItemRecord item)
    {
        if (level == 0)
        {
            Belongings.Give(item, 1);
            return;
        }
        UserDBManager.user.AddItemToUser(item.id, 1);
        UserDBManager.user.Current.RemoveNewUnlockedItem = bought.All[level - 1].Item.id;
        UserDBManager.Tell(static () => App.Instance.Dispatch(NotificationType.NewItemsChanged));
    }

    private void OnBought(ItemLevels bought, ItemRecord item)
    {
        Equipment.Wear(item, net);
        if (level > 0 && item.ItemType == DBItemType.WeaponUpgrade)
            App.Instance.Dispatch(NotificationType.WeaponUpgradeChanged, new NotificationParams(new object[] { bought.All[level - 1].Item.id, item.id }));
        var notice = ShowAlertNotificationParams.Bought(localeService, "ids_upgrade", item);
        // As the player has it, and not as it is sold.
        notice.Picture = ItemLook.Of(item, localeService).Icon;
        App.Instance.Dispatch(NotificationType.ShowAlert, notice);
        if (this.Exists())
            OnBuySuccess?.Invoke(item.id);
    }
}
