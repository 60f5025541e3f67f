using Sixfold.Engine;

namespace Sixfold.Game.Data;

/// <summary>
/// One reward, or what a product holds: money or a thing. Only content and this record know by <see cref="type"/> which of them; all others ask
/// <see cref="Money"/> and <see cref="Record"/>.
/// </summary>
public record struct RewardPack
{
    public RewardType type;
    public ItemSetting? item;
    public MoneyType resource;
    public int count;

    /// <summary>Shown in place of the item's or currency's own picture.</summary>
    public Sprite? icon;

    /// <summary>A place without a reward.</summary>
    public readonly bool IsNone => type == RewardType.None;

    /// <summary>The currency, also where content names the item that stands for it; None for a thing.</summary>
    public readonly MoneyType Money => type == RewardType.Resource ? resource : Record?.Money ?? MoneyType.None;

    /// <summary>The item; null for money.</summary>
    public readonly ItemRecord? Record => type == RewardType.Item && item != null ? DBManager.itemTable.GetRecordById<ItemRecord>(item.id) : null;

    public readonly RewardIconsInfo GetIconInfo()
    {
        var record = Record;
        var picture = icon ?? (record != null ? ItemPictures.Icon(record) : ResourcesConfigs.Instance.GetPictureByType(resource));
        var rarity = record?.ItemRarity ?? ItemRarity.Common;
        var glow = icon == null && record != null && rarity != ItemRarity.Common ? ItemPictures.Glow(record) : null;
        var color = type == RewardType.Resource ? ResourcesConfigs.Instance.GetColorByType(resource) : RarityColors.Instance.GetColorByType(rarity);
        return new RewardIconsInfo(picture, glow, color);
    }

    /// <summary>How a reward shows on a card.</summary>
    /// <param name="item_glow_icon">The light behind the icon; null for none.</param>
    /// <param name="item_rarity_color">Tints that light. Of money, its own colour.</param>
    public readonly record struct RewardIconsInfo(Sprite? item_icon, Sprite? item_glow_icon, Color item_rarity_color);
}
