using Sixfold.Engine;
using Sixfold.Game.Arsenal;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Economy;

/// <summary>A reward of the season large, before the light of its rarity.</summary>
public sealed class BattleSeasonRewardDemoView : DIBehaviour
{
    public Label? nameText;

    /// <summary>Says how rare it is; empty for money.</summary>
    public Label? rarityText;

    /// <summary>Names the level that brings the reward; written by the screen that shows this view.</summary>
    public Label? levelText;

    public Image? mainIcon, glowIcon, collectionIcon;

    /// <summary>Takes the place of the picture for a crosshair.</summary>
    public CrosshairInspect? crosshair;

    /// <summary>Played for each reward.</summary>
    public ClipPlayer? animator;

    public List<RarityViewData> rarityViewData = [];

    [Inject] private readonly ILocaleService locale_service = null!;

    /// <summary>What it shows now.</summary>
    public RewardPack CurrentReward { get; private set; }

    public void ShowReward(BattleSeasonItem.BattleSeasonRewardInfo info) => ShowReward(info.reward_pack_info);

    public void ShowReward(RewardPack reward)
    {
        CurrentReward = reward;
        var look = reward.GetIconInfo();
        var item = reward.Record;
        animator?.Play();
        nameText.Write(RewardPacks.NameOf(reward, locale_service));
        rarityText.Write(item is null ? "" : locale_service.GetString($"ids_rarity_{(int)item.ItemRarity}"));
        rarityText?.Color = look.item_rarity_color;
        mainIcon?.Owner.SetActive(crosshair?.ShowItem(item) is not true);
        mainIcon?.Sprite = look.item_icon;
        var collection = item is { collectionId: > 0 } ? DBManager.collectionsTable.GetRecordById<CollectionRecord>(item.collectionId) : null;
        collectionIcon?.Owner.SetActive(collection is not null);
        collectionIcon?.Sprite = collection is null ? null : World.Content.Load<Sprite>(collection.smallIconPath);
        glowIcon?.Owner.SetActive(look.item_glow_icon is not null);
        glowIcon?.Sprite = look.item_glow_icon;
        glowIcon?.Color = look.item_rarity_color;
        SetRarityView(item?.ItemRarity ?? ItemRarity.Common);
    }

    public void SetRarityView(ItemRarity rarity)
    {
        foreach (var view in rarityViewData)
        {
            view.content?.SetActive(view.rarity == rarity);
            foreach (var image in view.rarityImages.Where(_ => view.rarity == rarity))
                image.Color = RarityColors.Instance.GetColorByType(rarity).WithAlpha(image.Color.A);
        }
    }

    /// <summary>What stands behind the things of one rarity.</summary>
    public sealed class RarityViewData
    {
        public ItemRarity rarity;
        public SceneObject? content;

        /// <summary>Take the colour of the rarity.</summary>
        public List<Image> rarityImages = [];
    }
}
