using System.Globalization;
using Sixfold.Engine;
using Sixfold.Game.Arsenal;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Players;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Economy;

/// <summary>The card of a thing that a case may hold. Some of the best stay unknown until they are won.</summary>
public sealed class CaseListItem : DIBehaviour
{
    public Image? image, glowImage, collectionIcon;

    /// <summary>Take the colour of the thing's rarity.</summary>
    public List<Image> rarityImages = [];

    public SceneObject? countGroup;
    public Label? countText;
    public CrosshairInspect? crosshairInspect;
    public SceneObject? regularBackground, exoticBackground, premiumBackground;

    /// <summary>In place of a thing that stays unknown.</summary>
    public SceneObject? unknownText;

    public Button? button;

    public ChestItem? chestItem;
    public ChestType caseType;

    private static bool IsUnknown(ChestType type, ItemRecord item) =>
        type != ChestType.PremiumChest && item is { ItemRarity: ItemRarity.Exotic, ItemType: not DBItemType.WeaponSkin };

    /// <param name="entry">What the case says of the thing.</param>
    /// <param name="type">Of the case.</param>
    /// <param name="isPremium">The store sells the thing as well.</param>
    public void Init(ChestItem entry, ChestType type, bool isPremium)
    {
        (chestItem, caseType) = (entry, type);
        if (DBManager.itemTable.GetRecordById<ItemRecord>(entry.itemId) is not { } item)
            return;
        ShowPicture(item, entry);
        ShowCount(item, entry.count);
        collectionIcon.ShowCollection(item.collectionId);
        var color = item.Money is not MoneyType.None and var money
            ? ResourcesConfigs.Instance.GetSubColorByType(money)
            : RarityColors.Instance.GetColorByType(item.ItemRarity);
        foreach (var part in rarityImages)
            part.Color = color with { A = part.Color.A };
        SwitchItemView(
            item.ItemRarity == ItemRarity.Exotic ? CaseItemType.Exotic : isPremium ? CaseItemType.Premuim : CaseItemType.Regular, IsUnknown(type, item));
    }

    public void SwitchItemView(CaseItemType type, bool hideItem)
    {
        regularBackground.SafeSetActive(type == CaseItemType.Regular);
        exoticBackground.SafeSetActive(type == CaseItemType.Exotic);
        premiumBackground.SafeSetActive(type == CaseItemType.Premuim);
        if (caseType == ChestType.PremiumChest)
            return;
        unknownText.SafeSetActive(hideItem);
        image?.Owner.SetActive(!hideItem);
        glowImage?.Owner.SetActive(!hideItem);
    }

    /// <summary>Shows the thing from near, among all others of the case.</summary>
    public void OnClick()
    {
        if (!UserDBManager.user.Current.isMetaTutorialFinished || chestItem is not { } entry || IsUnknown(this))
            return;
        UISoundType.DefaultButtonClick.Play();
        var all = Transform.Parent?.Owner.GetAllInChildren<CaseListItem>().Where(static card => !IsUnknown(card)).Select(static card => card.chestItem!) ?? [entry];
        CaseInspectData.OfCase(entry, [.. all])?.Show();
    }

    private static bool IsUnknown(CaseListItem card) =>
        card.chestItem is not { } entry || DBManager.itemTable.GetRecordById<ItemRecord>(entry.itemId) is not { } item || IsUnknown(card.caseType, item);

    private void ShowPicture(ItemRecord item, ChestItem entry)
    {
        var glow = ItemPictures.Glow(item);
        image?.Enabled = crosshairInspect?.ShowItem(item) is not true;
        image?.Sprite = item.Money != MoneyType.None ? World.Content.Load<Sprite>(entry.iconPath) : ItemPictures.Icon(item);
        glowImage?.Enabled = glow is not null;
        glowImage?.Sprite = glow;
        glowImage?.Color = RarityColors.Instance.GetSubColorByType(item.ItemRarity);
    }

    private void ShowCount(ItemRecord item, int count)
    {
        countGroup.SafeSetActive(item.Money != MoneyType.None || Belongings.ChargesOf(item) is not null);
        countText.Write(string.Create(CultureInfo.InvariantCulture, $"x{count}"));
    }
}
