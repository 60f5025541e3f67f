using System.Globalization;
using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Players;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Economy;

/// <summary>
/// Offers gold for a reward of the season that the player owns already. If the player declines, the reward can still be taken later.
/// </summary>
public sealed class SellExistItemDialog : BaseViewController
{
    public Label? item_name, discard_price_text, rarity_name;
    public Image? item_image, item_glow_image, rarity_image, glow_rarity_image, discard_price_icon;
    public Button? discard_button;

    [Inject] private readonly ILocaleService locale_service = null!;
    [Inject] private readonly IapProductsSettings products_data = null!;
    [Inject] private readonly IPlayerDataService player_data_service = null!;

    private BattleSeasonItem.BattleSeasonRewardInfo? offered;
    private int price;

    public override void InitWithData(object? data)
    {
        base.InitWithData(data);
        if (data is BattleSeasonItem.BattleSeasonRewardInfo info)
            Show(info);
    }

    public void Show(BattleSeasonItem.BattleSeasonRewardInfo info)
    {
        if (info.Item is not { } item)
            return;
        offered = info;
        price = ResalePrice.Of(item, products_data);
        UISoundType.CaseShowItem.Play();
        var look = info.icons_src_info;
        item_name.Write(RewardPacks.NameOf(info.reward_pack_info, locale_service));
        item_image?.Sprite = look.item_icon;
        item_glow_image?.Owner.SetActive(look.item_glow_icon is not null);
        item_glow_image?.Sprite = look.item_glow_icon;
        foreach (var image in (Image?[])[rarity_image, item_glow_image, glow_rarity_image])
            image?.Color = look.item_rarity_color.WithAlpha(image.Color.A);
        rarity_name.Write(locale_service.GetString($"ids_rarity_{(int)item.ItemRarity}"));
        rarity_name?.Color = look.item_rarity_color;
        discard_price_text.Write(price.ToString(CultureInfo.InvariantCulture));
        discard_price_text?.Color = ResourcesConfigs.Instance.GetColorByType(MoneyType.HardCurrency);
        discard_price_icon?.Sprite = ResourcesConfigs.Instance.GetPictureByType(MoneyType.HardCurrency);
        discard_button?.Owner.SetActive(true);
    }

    public void OnDiscardClick()
    {
        if (offered is { } reward && SeasonRewards.TryTake(player_data_service, reward, () => player_data_service.AddCurrency(MoneyType.HardCurrency, price)))
        {
            MoneyFlight.Start(MoneyType.HardCurrency, price);
            Dispatch(NotificationType.CompleteSellingBattleSeasonExistItem);
        }
        CloseDialog();
    }

    public void CloseDialog()
    {
        UISoundType.DefaultButtonClick.Play();
        CloseItself(instant: true);
    }
}
